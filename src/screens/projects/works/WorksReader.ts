import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { OnlineUtils } from '~/server/session/OnlineUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { SelectionImpl } from '~/data/core/specification/SelectionImpl';
import type { Project } from '~/entities/project/Project';
import { awaitRights } from '~/page-framework/project/awaitRights';
import type { Page } from '~/components/lists/pagedList';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { ProjectsOfflineSelection } from './ProjectsOfflineSelection';
import { WorksRights } from './WorksRights';

const query = () => DomainContextProvider.queryByType(ObjectType.PROJECT);

function selectChildren(project: Project): SelectionImpl<Project> {
  const path = PathUtils.getEntityPath(project);
  if (OnlineUtils.isNativeOffline()) return new ProjectsOfflineSelection(query(), path);
  return query()
    .getSelectionByAncestry(path)
    .sort({ field: 'name', order: SortOrder.ASCENDING })
    .withNumericOrdering(true);
}

/** Reads the works of one project, and what the user may do with them. */
export class WorksReader {
  rights = new WorksRights();
  private selection?: SelectionImpl<Project>;

  constructor(private readonly projectId: string | null) {}

  /** The first page also reads the project again: it may have been moved, archived or deleted. */
  async read({ offset, limit }: Page): Promise<Project[]> {
    if (offset) return this.selection!.offset(offset).limit(limit).getItems();
    await awaitRights();
    const project = await query().getById(this.projectId);
    if (!project) return [];
    this.selection = selectChildren(project);
    const [works, rights] = await Promise.all([this.selection.limit(limit).getItems(), WorksRights.of(project)]);
    this.rights = rights;
    return works;
  }
}
