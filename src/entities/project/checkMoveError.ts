import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { Acl } from '~/access/Acl';

/** The key of the text that tells why the items cannot be moved, or an empty text. `kind` names the group of texts. */
export function checkMoveError(items: readonly unknown[] | null | undefined, kind: string): string {
  if (isRestoreMode()) return `move.${kind}.wrongMode`;
  if (!items?.length) return `move.${kind}.emptySelection`;
  return Acl.hasAccessByEntity('ancestry.update') ? '' : 'project.access.no-move';
}
