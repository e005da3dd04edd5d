import { makeLogger } from '~/kernel/base/makeLogger';
import { AppInfo } from '~/kernel/config/AppInfo';
import { openWindow } from '~/kernel/device/outside/openWindow';
import { Helper } from '~/kernel/Helper';
import { canFollow } from '~/kernel/text/canFollow';
import { setMarkup } from '~/kernel/text/setMarkup';
import { translate } from '~/i18n/translate';
import { translateMarkup } from '~/i18n/translateMarkup';
import type { PageId } from '~/vocabulary/PageId';
import type { Elements } from '../dom/dom';
import { onTap } from '../dom/onTap';
import { Navigation } from '../pages/Navigation';
import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import { ImportantButtonClass, type ImportantParams } from './ImportantButtonClass';
import { type FavoriteParams, type HeaderMenu, type HeaderParts, makeHeaderParts } from './makeHeaderParts';

export interface HeaderParams {
  /** A translation key, or a raw text: never markup. */
  title?: string;
  subTitle?: string;
  menuBtn?: boolean;
  backPage?: PageId;
  /** Called when there is no `backPage`. */
  onBackClick?: () => unknown;
  favorite?: FavoriteParams;
  search?: boolean;
  important?: ImportantParams;
  analytics?: { onReload?: () => unknown; onPressDashboard?: () => unknown };
}

const BANNER_CLASS = 'show-header-top';

const logger = makeLogger('dash-menu-helper');

const toShown = (text?: string) => (text && translate.isExist(text) ? translate.getTranslate(text) : text);

/** The header bar of a page. A page keeps one instance, and calls `prepareContent` each time it is drawn. */
export class MenuHelperClass {
  private readonly parts: HeaderParts;
  private readonly important: ImportantButtonClass;
  private params: HeaderParams = {};
  private header: Elements | undefined;
  private menu: HeaderMenu | undefined;

  constructor(readonly name: string) {
    this.parts = makeHeaderParts(name);
    this.important = new ImportantButtonClass(name);
  }

  /** Asks the user to update the app, above the bar of every page. */
  static showHeaderTop(): void {
    document.body.classList.add(BANNER_CLASS);
  }

  static hideHeaderTop(): void {
    document.body.classList.remove(BANNER_CLASS);
  }

  init(params: HeaderParams = {}): void {
    this.params = params;
    this.parts.star?.init(params.favorite);
    this.important.init(params.important);
  }

  prepareContent(content: Elements, params = this.params): void {
    this.destroy();
    this.params = params;
    const header = (this.header = content.find('.n-fixed').first());
    const menu = (this.menu = this.parts.makeMenu?.());

    onTap(header, 'menu-action', () => menu?.onShow());
    onTap(header, 'back-action', () => this.onBackClick());
    if (params.menuBtn === false) this.hideMenuBtn();
    if (!params.backPage && !params.onBackClick) this.disableBack();
    this.showTitle();
    menu?.prepareContent();
    this.prepareButtons(header);
    prepareBanner(header);
  }

  setTitle(title?: string): void {
    this.params = { ...this.params, title };
    this.showTitle();
  }

  setSubTitle(subTitle?: string): void {
    this.params = { ...this.params, subTitle };
    this.showTitle();
  }

  enableBack(): void {
    this.header?.removeClass('disable-back-btn').find('.back-action').removeAttr('aria-disabled');
  }

  disableBack(): void {
    this.header?.addClass('disable-back-btn').find('.back-action').attr('aria-disabled', 'true');
  }

  hideMenuBtn(): void {
    this.header?.addClass('hide-menu-btn');
  }

  onBackClick(): void {
    const { backPage, onBackClick } = this.params;
    if (backPage) Navigation.switchPage(backPage);
    else onBackClick?.();
  }

  /** Call when the page shows another item, to update the star and the flag. */
  contentUpdated(): void {
    void this.parts.star?.updateState();
    this.important.updateState();
  }

  destroy(): void {
    this.menu?.destroy();
    this.parts.star?.destroy();
    this.important.destroy();
    // A page keeps its elements until it is drawn again, perhaps for another user.
    this.header?.find('.n-title').text('');
    this.params = {};
    this.header = this.menu = undefined;
  }

  private showTitle(): void {
    const title = toShown(this.params.title);
    const subTitle = toShown(this.params.subTitle);
    // A subtitle is never shown alone: until there is a title, the previous text stays.
    if (subTitle ? !title : typeof title !== 'string') return;
    this.header?.find('.n-title').text(subTitle ? `${title} / ${subTitle}` : title!);
  }

  private prepareButtons(header: Elements): void {
    const { favorite, important, search, analytics } = this.params;
    const placeOf = (name: string) => ({ content: header, button: header.find(`.menu-${name}`) });
    if (favorite) this.parts.star?.prepareContent({ ...favorite, ...placeOf('favorite') });
    if (important) this.important.prepareContent({ ...important, ...placeOf('important') });

    const actions = {
      search: search && findSearch() ? () => findSearch()?.showPopup() : undefined,
      'analytic-reload': Helper.isNative ? undefined : analytics?.onReload,
      'analytic-dashboard': analytics?.onPressDashboard,
    };
    for (const [name, act] of Object.entries(actions)) {
      if (act) onTap(header.addClass(`use-${name}`), `menu-${name}`, () => void act());
    }
  }
}

const findSearch = () => PageInstanceStorage.getPageById('search');

function prepareBanner(header: Elements): void {
  // The address comes from the server's configuration.
  const href = canFollow(AppInfo.getAppUrl()) ? AppInfo.getAppUrl() : '';
  for (const text of header.find('.n-message .message-text')) {
    setMarkup(text, translateMarkup('upgrade-message', href));
    if (!href) text.querySelector('a')?.removeAttribute('href');
  }
  onTap(header, 'message-close', () => MenuHelperClass.hideHeaderTop());
  onTap(header, 'n-message', () => {
    const address = AppInfo.getAppUrl();
    if (address) openWindow(address);
    else logger.log('no link to open');
  });
}
