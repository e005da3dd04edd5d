import { UserUtils } from '~/entities/user/UserUtils';

interface Archived {
  archivedDate?: number | null;
  archiveInitiator?: string;
}

/** What "project/deleted-info" shows of an item. The name is text, not markup. */
export function describeArchiving({ archivedDate, archiveInitiator }: Archived) {
  const archivedBy = UserUtils.getUserRawName(archiveInitiator);
  return { isArchived: Boolean(archivedDate), archivedDate: archivedDate ?? null, archivedBy };
}
