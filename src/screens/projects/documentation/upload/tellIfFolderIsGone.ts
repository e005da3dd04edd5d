import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { logFailure } from '~/server/rest/failures/logFailure';
import { sameUser } from '~/server/session/sameUser';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';

const TYPES = [ObjectType.FOLDER, ObjectType.PROJECT] as const;

/** The server also accepts a plan for a folder that was archived during the upload, where nobody would find it. */
export async function tellIfFolderIsGone(parentId: string): Promise<void> {
  const isSameUser = sameUser();
  try {
    for (const type of TYPES) {
      const parent = await DomainContextProvider.queryByType(type).readAgain(parentId);
      if (parent && !EntityUtils.isArchived(parent)) return;
    }
    if (isSameUser()) notify('warning', 'upload.folderIsGone', UNTIL_CLOSED);
  } catch (failure) {
    logFailure('the folder of an uploaded plan could not be read', failure);
  }
}
