import { setDefaultOptions } from 'date-fns';
import { Broadcast } from '~/kernel/base/Broadcast';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import { LOCALE } from './LOCALE';
import { translate } from './translate';

/** Dates are written in the language of the app. The login page has none, and loads no names of months. */
export function followDateLocale(): void {
  const apply = (language = translate.getCurrLang()) => {
    const locale = LOCALE[language];
    if (locale) setDefaultOptions({ locale });
  };
  apply();
  Broadcast.on(TranslateEvents.onLangSet, apply);
}
