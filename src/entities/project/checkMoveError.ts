import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { Acl } from '~/access/Acl';

/**
 * Returns the translation key of the reason why the items cannot be moved, or ''. `kind` selects the group of texts.
 */
export function checkMoveError(items: readonly unknown[] | null | undefined, kind: string): string {
  if (isRestoreMode()) return `move.${kind}.wrongMode`;
  if (!items?.length) return `move.${kind}.emptySelection`;
  return Acl.hasAccessByEntity('ancestry.update') ? '' : 'project.access.no-move';
}
