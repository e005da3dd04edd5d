import { AttachmentAnalyser } from '~/entities/attachment/AttachmentAnalyser';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AppStore } from './AppStore';

const { isImage, isPrecept } = AttachmentAnalyser;

const childrenOf = (parentId: string, type: string): readonly object[] => AppStore.getChildrenSync({ parentId, type });

/**
 * Tells which icons a task's row shows. Despite the name nothing is cached here: the collections index the children of
 * each task, so the results are never stale.
 */
export const TaskChildCache = {
  haveImage: (taskId: string): boolean => childrenOf(taskId, ObjectType.ATTACHMENT).some(isImage),

  /** A file that is both counts as an image. */
  havePrecept: (taskId: string): boolean =>
    childrenOf(taskId, ObjectType.ATTACHMENT).some((file) => isPrecept(file) && !isImage(file)),

  haveComment: (taskId: string): boolean => childrenOf(taskId, ObjectType.COMMENT).length > 0,
};
