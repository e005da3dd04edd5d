import { makeLogger } from '~/kernel/base/makeLogger';
import { AttachmentsCollection } from '../../collections/AttachmentsCollection';
import { TaskComment } from '../../collections/TaskComment';
import { ProjectsCollection } from '../../project-tree/ProjectsCollection';
import type { DataProcessor } from '../pulls/DataProcessor';
import { TaskCollector } from '../TaskCollector';

export type ListGetter = Pick<
  DataProcessor,
  'getProjects' | 'getProjectTasks' | 'getProjectAttachments' | 'getTaskAttachments' | 'getTaskComments'
>;

const logger = makeLogger('main-mode-list-getter');

/** Lists live items. */
export const MainModeListGetter: ListGetter = {
  getProjects: ({ parentId, types, sort, filterParams, onLoaded }) =>
    ProjectsCollection.getProjectsById(parentId, { types, sort, filterParams, onLoaded }),

  getProjectTasks: (request) => TaskCollector.getTasksByProjects(request),

  getProjectAttachments: () => logger.error('#getProjectAttachments: not implemented!'),

  getTaskAttachments: ({ taskId, onLoaded }) => onLoaded?.(AttachmentsCollection.getByParentId(taskId)),

  getTaskComments: ({ taskId, onLoaded }) => onLoaded?.(TaskComment.getByParentId(taskId)),
};
