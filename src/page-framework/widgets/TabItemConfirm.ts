import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { translateText } from '~/kernel/ports/translateText';
import { ARCHIVED_TYPES } from '~/vocabulary/ARCHIVED_TYPES';

/** Asks before a row of an older list is removed. */
export const TabItemConfirm = {
  executeOnConfirm(type: string, onConfirm?: () => void, onCancel?: () => void): void {
    const question = ARCHIVED_TYPES.has(type) ? 'confirmRemove.baseArchive' : 'confirmRemove.base';
    ConfirmPlugin.confirm(translateText(question, `confirmRemove.parts.${type}`), () => onConfirm?.(), onCancel);
  },
};
