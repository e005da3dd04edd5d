import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';
import { DEFAULT_NAMESPACE } from './DEFAULT_NAMESPACE';
import { screenTexts } from './screenTexts';

/** Returns the text lookup for a component, and re-renders it when the language changes: `t('common:common.close')`. */
export const useTexts = (namespace = DEFAULT_NAMESPACE, texts = screenTexts()): TFunction =>
  useTranslation(namespace, { i18n: texts }).t;
