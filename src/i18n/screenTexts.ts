import { createInstance, type i18n } from 'i18next';
import interval from 'i18next-intervalplural-postprocessor';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import { DEFAULT_NAMESPACE } from './DEFAULT_NAMESPACE';
import { common } from './namespaces/common';
import { translate, type TranslateClass } from './translate';
import { treeOf } from './treeOf';

/** Picks from "(1){автор};(2-inf){авторы};"; without a fitting interval the usual plural forms decide. */
const intervals: typeof interval = {
  ...interval,
  process: (text, key, options, translator) =>
    interval.process(text, key, { ...options, defaultValue: text }, translator),
};

/** Creates the i18next instance of the newer screens. It follows the language of `translate`. */
export function makeScreenTexts(service: TranslateClass = translate, bus: EventBus = Broadcast): i18n {
  interval.setOptions({ intervalRegex: /\((\S*)\).*?{((.|\n)*)}/ });
  const texts = createInstance().use(intervals);
  void texts.init({
    initAsync: false,
    lng: service.getCurrLang(),
    fallbackLng: ['ru', 'en'],
    ns: [DEFAULT_NAMESPACE],
    defaultNS: DEFAULT_NAMESPACE,
    resources: {
      ru: { [DEFAULT_NAMESPACE]: treeOf(common, 'ru') },
      en: { [DEFAULT_NAMESPACE]: treeOf(common, 'en') },
    },
    interpolation: { escapeValue: false },
    // Re-renders a mounted screen when texts are added later.
    react: { bindI18nStore: 'added' },
  });
  bus.on(TranslateEvents.onLangSet, () => void texts.changeLanguage(service.getCurrLang()));
  return texts;
}

let shared: i18n | undefined;

/** Created on first use, so that the login page does not need the library. */
export const screenTexts = (): i18n => (shared ??= makeScreenTexts());
