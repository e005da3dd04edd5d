import { AttachmentAnalyser } from '~/entities/attachment/AttachmentAnalyser';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from './AppStore';

type Walk = (tasksById: Readonly<Record<string, unknown>> | undefined, visit: (child: StoreItem) => void) => void;

const walkOver =
  (type: string, accepts: (child: object) => boolean = () => true): Walk =>
  (tasksById, visit) => {
    for (const parentId of Object.keys(tasksById ?? {})) {
      for (const child of AppStore.getChildrenSync({ parentId, type })) if (accepts(child)) visit(child);
    }
  };

/** Each function visits the matching comments or attachments of the given tasks. */
export const TaskAnalyzer = {
  hasComment: walkOver(ObjectType.COMMENT),
  hasImageOrPrecept: walkOver(ObjectType.ATTACHMENT, AttachmentAnalyser.isImageOrPrecept),
  hasPrecept: walkOver(ObjectType.ATTACHMENT, AttachmentAnalyser.isPrecept),
};
