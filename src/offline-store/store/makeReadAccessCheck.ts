import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { isObjectType, ObjectType } from '~/vocabulary/ObjectType';
import { ProjectEntries } from '../project-tree/ProjectEntries';
import { TREE_KINDS } from '../project-tree/TREE_KINDS';
import { MainCollections } from './MainCollections';

interface Moved {
  id: string;
  type: string;
}

const CHECKED = new Set<string>([...TREE_KINDS, ObjectType.TASK]);
/** An unreadable item of these kinds stays as long as it has a readable descendant. */
const CONTAINERS = new Set<string>([ObjectType.PROJECT, ObjectType.FOLDER]);

const isUnreadable = ({ id, type }: Moved) =>
  isObjectType(type) && MainCollections.getEntity(id, type) && !Acl.hasAccess(rightOf(type, 'read'), id, type);

/** Returns a function to call with each moved item. Shortly after, those unreadable at their new place are dropped. */
export function makeReadAccessCheck(drop: (lost: Moved[]) => void): (item: Moved) => void {
  const moved: Moved[] = [];
  const checkSoon = ProjectEntries.makePruning(() => {
    const lost = moved.splice(0).filter(isUnreadable);
    if (!lost.length) return;
    drop(lost.filter(({ type }) => !CONTAINERS.has(type)));
    ProjectEntries.removeProjectsWithNoAccess();
  });
  return (item) => {
    if (!CHECKED.has(item.type)) return;
    moved.push(item);
    checkSoon();
  };
}
