import { Acl } from '~/access/Acl';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Right } from '~/vocabulary/Right';
import type { StoreItem } from '../storage/StoreItem';
import { MainCollections } from '../store/MainCollections';

type Placed = Pick<StoreItem, 'parentId' | 'parentType'>;

/**
 * Finds the projects of many schedule tasks, and checks a right on each project once. Use an instance for one pass
 * only: places and rights change.
 */
export class ScheduleRights {
  private readonly projects = new Map<string, string>();
  private readonly answers = new Map<string, boolean>();

  constructor(private readonly right: Right) {}

  /** Returns '' for a task outside of all known projects. */
  findProjectId({ parentId, parentType }: Placed): string {
    if (!parentId || !parentType) return '';
    if (parentType === ObjectType.PROJECT && MainCollections.getEntity(parentId, parentType)) return parentId;
    const known = this.projects.get(parentId);
    if (known !== undefined) return known;
    // Set first, because damaged data may contain a cycle.
    this.projects.set(parentId, '');
    const parent = MainCollections.getEntity(parentId, parentType);
    const found = parent ? this.findProjectId(parent) : '';
    this.projects.set(parentId, found);
    return found;
  }

  check(task: Placed): boolean {
    const projectId = this.findProjectId(task);
    let answer = this.answers.get(projectId);
    if (answer === undefined) this.answers.set(projectId, (answer = Acl.hasAccess(this.right, projectId)));
    return answer;
  }
}
