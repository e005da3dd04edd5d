import { FileUtils } from '~/kernel/device/files/FileUtils';
import { LinkUtils } from '~/kernel/device/outside/LinkUtils';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import type { Attachment } from '~/entities/attachment/Attachment';
import { AppStore } from '~/offline-store/store/AppStore';
import { confirmedAction } from '~/components/dialogs/confirm/confirmedAction';
import { ConfirmUtils } from '~/components/dialogs/confirm/ConfirmUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { FileRow } from './FileRow';
import { toOwner } from './owners';

export const toFileRow = ({
  id,
  originalName = '',
  createdDate = Date.now(),
  owner,
  archivedDate,
  urlToFile,
}: Attachment): FileRow => ({
  id,
  name: originalName,
  createdAt: createdDate,
  createdDate: TimeProcessor.format(createdDate, 'dd sm yyyy h:m').toLowerCase(),
  owner: toOwner(owner),
  isArchived: Boolean(archivedDate),
  urlToFile,
});

/** Opens a stored file in a new tab. Without a request before it: WebKit opens windows only during the tap. */
export function openFile({ urlToFile }: FileRow): void {
  if (urlToFile) LinkUtils.openLinkInNewTab(FileUtils.getEncodedPath(urlToFile));
}

export async function canDeleteAttachment(file: Attachment): Promise<boolean> {
  const isOwn = await EntityUtils.isOwn(file);
  return AppStore.isMainMode() && Acl.hasAccessByEntity(PolicyType.attachment_delete, file, { isOwn });
}

interface Archiving {
  id: string;
  name: string;
  /** How the question names it. */
  type: typeof ObjectType.ATTACHMENT | typeof ObjectType.DOCUMENT;
  /** The key of the notice for a user without the right. */
  refused: string;
}

/** Archives a stored file once the user has confirmed it. Its row leaves with the server's event. */
export const archiveFile = ({ id, name, type, refused }: Archiving): Promise<boolean> =>
  confirmedAction({
    question: {
      title: ConfirmUtils.getConfirmTitle(type),
      message: name,
      confirmLabel: translate.getTranslate('confirmRemove.archive'),
      cancelLabel: translate.getTranslate('confirmRemove.cancel'),
      isAlert: true,
    },
    run: async () => {
      const isSameUser = sameUser();
      const file = await DomainContextProvider.queryByType(ObjectType.ATTACHMENT).getById(id);
      const isAllowed = file && (await canDeleteAttachment(file));
      if (!isSameUser()) return;
      if (!isAllowed) return notify('error', refused);
      await DomainContextProvider.controllerByType(ObjectType.ATTACHMENT).removeAttachment([id]);
    },
  });
