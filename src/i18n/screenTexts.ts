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

/** Makes the texts of the newer screens, which follow the language of the older service. */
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
    // A screen that is already drawn takes up texts that arrive later.
    react: { bindI18nStore: 'added' },
  });
  bus.on(TranslateEvents.onLangSet, () => void texts.changeLanguage(service.getCurrLang()));
  return texts;
}

let shared: i18n | undefined;

/** Made when the first newer screen asks, so that the login page comes without the library. */
export const screenTexts = (): i18n => (shared ??= makeScreenTexts());
