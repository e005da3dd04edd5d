import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { translateText } from '~/kernel/ports/translateText';
import { ARCHIVED_TYPES } from '~/vocabulary/ARCHIVED_TYPES';
import { ObjectType } from '~/vocabulary/ObjectType';

/** These take all that lies in them into the archive. */
const HOLDERS: readonly string[] = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN];

interface Asked {
  type: string;
  /** On a phone, the menu of a row doesn't show to which row it belongs. */
  name?: string;
}

/** Asks before a row of an older list is removed. */
export const TabItemConfirm = {
  executeOnConfirm({ type, name }: Asked, onConfirm?: () => void, onCancel?: () => void): void {
    const key = ARCHIVED_TYPES.has(type) ? 'confirmRemove.baseArchive' : 'confirmRemove.base';
    const question = translateText(key, `confirmRemove.parts.${type}`);
    const warning = HOLDERS.includes(type) ? translateText(`confirmRemove.description.${type}`) : '';
    const text = [question, name, warning].filter(Boolean).join('\n\n');
    ConfirmPlugin.confirm(text, () => onConfirm?.(), onCancel);
  },
};
