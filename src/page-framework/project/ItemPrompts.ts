import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import type { ItemKind } from './TreeItem';

type Named = Readonly<{ name?: string; title?: string; code?: string; escapedName?: string; escapedCode?: string }>;

export interface ItemPrompt {
  items: readonly Named[];
  type: ItemKind;
  onConfirm?: () => void;
  onCancel?: () => void;
}

const withNames = (key: string, items: readonly Named[]) =>
  `${translate.getTranslate(key)}\n\n${ItemPrompts.getEntityNames(items)}`;

/** The confirmations for restoring and erasing items. */
export const ItemPrompts = {
  /** Dialogs show plain text, so the escaped fields are used only if an item has no other. */
  getEntityNames: (items: readonly Named[]): string =>
    items.map((item) => item.name || item.title || item.code || item.escapedName || item.escapedCode || '').join(',\n'),

  restorePrompt({ items, type, onConfirm }: ItemPrompt): void {
    ConfirmPlugin.confirm(withNames(`restore.${type}.confirmRestore`, items), () => onConfirm?.());
  },

  /** Asks the user to type the confirmation word. After a wrong word neither callback runs. */
  erasePrompt({ items, type, onConfirm, onCancel }: ItemPrompt): void {
    const check = (typed?: string) => {
      if (typed?.toLowerCase() === translate.getTranslate('erase.eraseWord')) onConfirm?.();
      else notify('error', `erase.${type}.wrongEraseWord`);
    };
    // The usual button of a phone's prompt says "Add".
    const buttons = ['{{erase.buttonTitle}}', '{{prompt.cancel}}'];
    ConfirmPlugin.prompt(withNames(`erase.${type}.confirmErase`, items), buttons, check, onCancel);
  },

  /** Rejects when the user cancels; never settles after a wrong word. */
  askErase: (items: readonly Named[], type: ItemKind): Promise<void> =>
    new Promise((onConfirm, reject) =>
      ItemPrompts.erasePrompt({ items, type, onConfirm, onCancel: () => reject(new Error('erasing was cancelled')) }),
    ),
};
