/*
 * Builds three pages and two popups that open one another, for trying navigation, access and
 * stacking. `installSamplePages` has to run first: it sets the shared template, creates the
 * instances and saves them in the page storage. After that each page fills itself with buttons,
 * and a tap on one looks up its name in a common table of openers.
 */
import { dom, type Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { Templater } from '~/page-framework/dom/Templater';
import { BasePageClass, type PageOptions } from '~/page-framework/pages/BasePageClass';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { ModalPageHelper } from '~/page-framework/pages/ModalPageHelper';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import type { PopupOptions } from '~/page-framework/pages/PopupPageBaseClass';
import { samplePageId } from '~/vocabulary/samplePageId.testing';
import { t } from './t';

/**
 * The numbers 1 to 40, one paragraph each, which make a page long.
 */
const FLOORS = Array.from({ length: 40 }, (_, index) => index + 1);

/**
 * Functions, because `photo` and `layers` get their values only in `installSamplePages`; they are
 * read at the tap, not when this table is made.
 */
const OPENS: Readonly<Record<string, () => unknown>> = {
  lobby: () => Navigation.switchPage(samplePageId('sample-lobby')),
  roof: () => Navigation.switchPage(samplePageId('sample-roof'), { pj: 1 }),
  closed: () => Navigation.switchPage(samplePageId('sample-closed')),
  photo: () => photo.showPopup(),
  layers: () => layers.showPopup(),
};

/**
 * The class `open-<name>` is what `fill` binds to, so the two must keep the same form.
 */
const button = (name: keyof typeof OPENS, text: string) =>
  `<button class="tq-btn open-${name}" type="button">${text}</button>`;

function fill(content: Elements, title: string, body: string): void {
  content.append(dom.parse(`<div class="n-content"><h1>${title}</h1>${body}</div>`));
  // Goes through the whole table, whichever buttons the body has; the popup, for one, has only the
  // button for `layers`.
  for (const [name, open] of Object.entries(OPENS)) onTap(content, `open-${name}`, () => void open());
}

class SamplePage extends BasePageClass<PageOptions & { title: [string, string] }> {
  override prepareDomContent(content: Elements): void {
    const buttons = [
      button('lobby', t('Вестибюль', 'Lobby')),
      button('roof', t('Крыша', 'Roof')),
      button('closed', t('Закрыто', 'Closed')),
      button('photo', t('Фото', 'Photo')),
      button('layers', t('Слои', 'Layers')),
    ];
    const floors = FLOORS.map((floor) => `<p>${t('Этаж', 'Floor')} ${floor}</p>`);
    fill(content, t(...this.options.title), `<p>${buttons.join(' ')}</p>${floors.join('')}`);
  }

  /**
   * One class serves all three pages, so the refused one is told by its id.
   */
  override hasAccess(): boolean {
    return this.id !== samplePageId('sample-closed');
  }
}

class SamplePopup extends BasePopupPageClass<PopupOptions & { title: [string, string] }> {
  /**
   * Unlike the pages, a popup sets its own box styles and has a close button, which is not in the
   * table of openers.
   */
  override prepareDomContent(content: Elements): void {
    content.css({ background: '#fff', minHeight: 0, margin: '48px auto', padding: '8px 0', maxWidth: '600px' });
    const close = `<button class="tq-btn btn-close" type="button">${t('Закрыть', 'Close')}</button>`;
    fill(content, t(...this.options.title), `<p>${close} ${button('layers', t('Слои', 'Layers'))}</p>`);
  }

  override hasAccess(): boolean {
    return true;
  }
}

/**
 * Both popups name the lobby and the roof as parents; the closed page is not among them.
 */
const parentPageId = [samplePageId('sample-lobby'), samplePageId('sample-roof')];
/**
 * The options are spread last, so a caller can replace `viewId` or the parents.
 */
const popup = (options: SamplePopup['options']) => new SamplePopup({ viewId: 'sample', parentPageId, ...options });
const page = (options: SamplePage['options']) => new SamplePage({ viewId: 'sample', ...options });

let photo: BasePopupPageClass;
let layers: BasePopupPageClass;

/** Pages to try the page framework on, beginning at `#/sample-lobby`. */
export function installSamplePages(): void {
  // Registered under the same name as the `viewId` of the pages and popups. The template is an
  // empty div because the content is appended in `fill`.
  Templater.set('sample', '<div></div>');
  // `photo` keeps what the helper returns, and that same object is saved below, while `layers` is
  // the plain popup.
  photo = ModalPageHelper(popup({ id: samplePageId('sample-photo'), title: ['Фото', 'Photo'] }));
  layers = popup({
    id: samplePageId('sample-layers'),
    title: ['Слои', 'Layers'],
    key: 'layers',
    slide: true,
    overflow: true,
  });
  const pages = [
    page({ id: samplePageId('sample-lobby'), title: ['Вестибюль', 'Lobby'], weight: 1001 }),
    page({ id: samplePageId('sample-roof'), title: ['Крыша', 'Roof'], weight: 1002 }),
    page({ id: samplePageId('sample-closed'), title: ['Закрыто', 'Closed'], weight: 1003 }),
  ];
  // Pages are opened by id through `Navigation`, popups by their own `showPopup`, yet both kinds
  // are saved here.
  for (const each of [...pages, photo, layers]) PageInstanceStorage.savePage(each);
}
