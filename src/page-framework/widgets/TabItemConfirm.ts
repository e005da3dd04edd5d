import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { translateText } from '~/kernel/ports/translateText';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The types that are archived rather than deleted. */
const ARCHIVED: ReadonlySet<string> = new Set([
  ObjectType.PROJECT,
  ObjectType.FOLDER,
  ObjectType.PLAN,
  ObjectType.ATTACHMENT,
  ObjectType.TASK,
]);

/** Asks before a row of an older list is removed. */
export const TabItemConfirm = {
  executeOnConfirm(type: string, onConfirm?: () => void, onCancel?: () => void): void {
    const question = ARCHIVED.has(type) ? 'confirmRemove.baseArchive' : 'confirmRemove.base';
    ConfirmPlugin.confirm(translateText(question, `confirmRemove.parts.${type}`), () => onConfirm?.(), onCancel);
  },
};
