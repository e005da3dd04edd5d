import { AppConfig } from '~/kernel/config/AppConfig';
import { ImageLoaderEngine } from '~/kernel/images/ImageLoaderEngine';

/** An element, or a jQuery result. */
type Elements = HTMLElement | ArrayLike<HTMLElement>;

const DEFAULT_CLASS = 'subnet-logo-default';

const currentLogo = () => AppConfig.subnet.logo ?? '';
const listOf = (elements: Elements = []) => (elements instanceof HTMLElement ? [elements] : Array.from(elements));

function setPicture(elements: readonly HTMLElement[], picture: string): void {
  for (const element of elements) element.style.backgroundImage = picture;
}

function setLogoClass(element: HTMLElement, name: string): void {
  const former = element.dataset.sc;
  if (former) element.classList.remove(former);
  if (name) element.classList.add((element.dataset.sc = name));
  else delete element.dataset.sc;
}

/** Shows the organisation's logo and name. */
export const SubnetBranding = {
  /** Shows the logo in an element; without a logo the default one, unless `useDefault` is false. */
  setLogo(element?: Elements, useDefault = true): void {
    const elements = listOf(element);
    const logo = currentLogo();
    const isClass = logo.startsWith('.');
    setPicture(elements, '');
    for (const each of elements) {
      each.classList.toggle(DEFAULT_CLASS, !logo && useDefault);
      setLogoClass(each, isClass ? logo.slice(1) : '');
    }
    if (!logo || isClass) return;
    ImageLoaderEngine.load(logo, (failed, { src }) => {
      // The organisation may have changed while the picture was loading.
      if (logo === currentLogo()) setPicture(elements, failed ? '' : `url("${src}")`);
    });
  },

  /** Shows the organisation's name. The empty `url()` hides the default picture that the CSS gives to a title. */
  setTitle(element?: Elements): void {
    const name = AppConfig.subnet.name ?? '';
    const elements = listOf(element);
    for (const each of elements) each.textContent = name;
    setPicture(elements, name && 'url()');
  },
};
