import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { translateText } from '~/kernel/ports/translateText';
import { ARCHIVED_TYPES } from '~/vocabulary/ARCHIVED_TYPES';
import { ObjectType } from '~/vocabulary/ObjectType';

/** These take all that lies in them into the archive. */
const HOLDERS: readonly string[] = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN];

/** Asks before a row of an older list is removed. */
export const TabItemConfirm = {
  executeOnConfirm(type: string, onConfirm?: () => void, onCancel?: () => void): void {
    const key = ARCHIVED_TYPES.has(type) ? 'confirmRemove.baseArchive' : 'confirmRemove.base';
    const question = translateText(key, `confirmRemove.parts.${type}`);
    const warning = HOLDERS.includes(type) ? `\n\n${translateText(`confirmRemove.description.${type}`)}` : '';
    ConfirmPlugin.confirm(question + warning, () => onConfirm?.(), onCancel);
  },
};
