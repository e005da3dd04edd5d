import { translate } from '~/i18n/translate';
import { ObjectType } from '~/vocabulary/ObjectType';

const ARCHIVED: ReadonlySet<string> = new Set([
  ObjectType.PROJECT,
  ObjectType.FOLDER,
  ObjectType.PLAN,
  ObjectType.ATTACHMENT,
  ObjectType.TASK,
  ObjectType.DOCUMENT,
]);

export const ConfirmUtils = {
  /** "Archive plan?", or "Do you really want to delete comment?" for what is not archived. */
  getConfirmTitle(type: string): string {
    const question = ARCHIVED.has(type) ? 'confirmRemove.baseArchive' : 'confirmRemove.base';
    return translate.getTranslate(question, `confirmRemove.parts.${type}`);
  },
};
