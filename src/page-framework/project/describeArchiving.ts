import { CurrentUser } from '~/server/session/CurrentUser';
import { UserUtils } from '~/entities/user/UserUtils';

interface Archived {
  archivedDate?: number | null;
  archiveInitiator?: string;
}

/** What "project/deleted-info" shows of an item. The name is text, not markup. */
export function describeArchiving({ archivedDate, archiveInitiator }: Archived) {
  const isMine = Boolean(archiveInitiator) && CurrentUser.itsMe(archiveInitiator);
  const archivedBy = isMine ? UserUtils.getTranslationIAm() : (UserUtils.getUserById(archiveInitiator)?.name ?? '');
  return { isArchived: Boolean(archivedDate), archivedDate: archivedDate ?? null, archivedBy };
}
