import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { AttachmentStatus } from '~/entities/attachment/AttachmentStatus';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ProjectsLoading } from '../store/pulls/ProjectsLoading';
import { Uploader } from './Uploader';

const logger = makeLogger('uploader-housekeeping');

/** Files may have arrived in an earlier run that was stopped before the answer. */
async function confirmAll(): Promise<void> {
  const ids = Uploader.getAttachIds().filter((id) => id !== undefined);
  if (!ids.length) return;
  try {
    await awaitStartContexts();
    const found = await DomainContextProvider.queryByType(ObjectType.ATTACHMENT).getByIds(ids);
    const stored = found.filter((attachment) => !Uploader.isAttachNotUploaded(attachment));
    Uploader.confirmStored(new Set(stored.map(({ id }) => id)));
  } catch (failure) {
    logger.warn('the attachments of the uploads could not be read', failure);
  }
}

/** Takes uploads out of the queue whose files the server has. */
export const UploaderHousekeeping = {
  install(): void {
    Broadcast.on([AttachmentEvents.onCreated, AttachmentEvents.onUpdated], ({ id, status }) => {
      if (status === AttachmentStatus.NORMAL) Uploader.confirmStored(new Set([id]));
    });
    // Sent again, the file would bring back what somebody has just archived.
    Broadcast.on(AttachmentEvents.onDeleted, (ids) => {
      for (const id of Object.keys(ids)) Uploader.dropByAttachId(id);
    });
    ProjectsLoading.waitProjectsLoad((isFailed) => {
      if (!isFailed) void confirmAll();
    });
  },
};
