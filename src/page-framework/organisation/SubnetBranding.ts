import $ from 'jquery';
import { AppConfig } from '~/kernel/config/AppConfig';
import { ImageLoaderEngine } from '~/kernel/images/ImageLoaderEngine';
import { overlayLogo } from './overlayLogo';

const DEFAULT_CLASS = 'subnet-logo-default';
const LOGO_CLASS_KEY = 'sc';

const currentLogo = () => AppConfig.subnet.logo ?? '';

function reset(elements: JQuery): void {
  elements.css('background-image', '').removeClass(DEFAULT_CLASS);
  elements.removeClass((index) => ($(elements[index]!).data(LOGO_CLASS_KEY) as string | undefined) ?? '');
  elements.removeData(LOGO_CLASS_KEY);
}

/** Shows the organisation's logo and name. */
export const SubnetBranding = {
  /** Shows the logo in an element and on the screen overlay; without a logo the default one, unless `useDefault` is false. */
  setLogo(element?: JQuery | HTMLElement, useDefault = true): void {
    const elements = $(element as HTMLElement).add(overlayLogo() ?? []);
    const logo = currentLogo();
    reset(elements);
    if (!logo) elements.toggleClass(DEFAULT_CLASS, useDefault);
    else if (logo.startsWith('.')) elements.addClass(logo.slice(1)).data(LOGO_CLASS_KEY, logo.slice(1));
    else {
      ImageLoaderEngine.load(logo, (failed, image) => {
        // Another organisation may have come into force while the picture was loading.
        if (logo === currentLogo()) elements.css('background-image', failed ? '' : `url("${image.src}")`);
      });
    }
  },

  /** Shows the organisation's name. An empty picture hides the one that the style sheet gives to titles without a name. */
  setTitle(element?: JQuery | HTMLElement): void {
    const name = AppConfig.subnet.name ?? '';
    $(element as HTMLElement)
      .text(name)
      .css('background-image', name && 'url()');
  },
};
