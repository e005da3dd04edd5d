import { currentLanguage } from '~/kernel/ports/currentLanguage';
import { translateText } from '~/kernel/ports/translateText';
import { translate } from '~/i18n/translate';

/** Gives the upper rooms what they need of the lower ones. What is missing here keeps its own answer for the time being. */
export function fillPorts(): void {
  translateText.fill(translate.getTranslate);
  currentLanguage.fill(translate.getCurrLang);
}
