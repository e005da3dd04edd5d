import { translate } from '~/i18n/translate';
import { ARCHIVED_TYPES } from '~/vocabulary/ARCHIVED_TYPES';

export const ConfirmUtils = {
  /** "Archive plan?", or "Do you really want to delete comment?" for what is not archived. */
  getConfirmTitle(type: string): string {
    const question = ARCHIVED_TYPES.has(type) ? 'confirmRemove.baseArchive' : 'confirmRemove.base';
    return translate.getTranslate(question, `confirmRemove.parts.${type}`);
  },
};
