/*
 * Shows links to guides and support contacts, and hides the rows that lead nowhere. One table
 * gives the address of each row, and it serves both the tap and the decision whether the row is
 * visible. The contacts and the visibility are worked out again when the content is prepared, when
 * the page is shown and when the configuration reports a change.
 */
import { AppConfig } from '~/kernel/config/AppConfig';
import { AppInfo } from '~/kernel/config/AppInfo';
import { supportContact } from '~/kernel/config/supportContact';
import { UseConfig } from '~/kernel/config/UseConfig';
import { openLink } from '~/kernel/device/outside/openLink';
import { Helper } from '~/kernel/Helper';
import { translate } from '~/i18n/translate';
import { Calverin } from '~/page-framework/app/Calverin';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';

const ID = 'help';
const WEIGHT = 67;

/** The address that each row opens, by the row's type. */
const LINKS: Readonly<Record<string, () => string | undefined>> = {
  manual: () => AppConfig.techSupport.manual,
  troubleshooting: () => AppConfig.techSupport.troubleshooting,
  videoLessons: () => AppConfig.techSupport.videoLessons,
  // Leaves just digits and plus signs: "+0 (12) 34-56" becomes "tel:+0123456".
  phone: () => withPrefix('tel:', getContact().phone.replace(/[^+\d]/g, '')),
  email: () => withPrefix('mailto:', getContact().email),
  siteUrl: () => withPrefix('https://', getContact().siteUrl),
  // Outside the native app there is no address, so the row is hidden.
  rateUs: () => (Helper.isNative ? AppInfo.getAppUrl() : undefined),
};

/**
 * The keys are classes of the sections, and the values are keys of `LINKS`. A row's own class is
 * its key after `support-`, such as `support-phone`.
 */
const SECTIONS = {
  'knowledge-base-container': ['manual', 'troubleshooting', 'videoLessons'],
  'support-container': ['phone', 'email'],
  'about-us-container': ['siteUrl', 'rateUs'],
};

const getContact = () => supportContact(translate.getCurrLang());
/**
 * An empty address stays empty. A bare "tel:" would count as an address and keep the row visible.
 */
const withPrefix = (prefix: string, address: string) => address && prefix + address;

/** The guides and the support of the deployment. */
export class HelpPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass('user');
  private readonly scope = getContact();
  private watcher?: ScopeWatcher;

  constructor() {
    super({ id: ID, weight: WEIGHT });
    UseConfig.on(() => this.showConfiguration());
  }

  override prepareDomContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.header.prepareContent(content, { title: 'help.title', onBackClick: () => Calverin.processBackClick(ID) });
    onTap(content, 'def-item', (row) => {
      // A row of unknown type, or one without an address, does nothing when tapped.
      const address = LINKS[row.attr('data-type') ?? '']?.();
      if (address) openLink(address);
    });
    this.showConfiguration();
  }

  /** The language, which decides on the site and the e-mail address, may have changed. */
  override onShow(): void {
    this.showConfiguration();
  }

  /** Leaves out what the organisation hides, and what has no address. */
  private showConfiguration(): void {
    // Copies into the same object, because that is the one the watcher was given.
    Object.assign(this.scope, getContact());
    const hidden = AppConfig.hiddenBlocks.help ?? [];
    const isHidden = (row: string) => hidden.includes(row) || !LINKS[row]?.();
    // The configuration may change before the page has content. Then just the scope is renewed,
    // and `prepareDomContent` sets the classes later.
    const hide = (className: string, isOff: boolean) =>
      this.content?.find(`.${className}`).toggleClass('tq-hide', isOff);
    for (const [section, rows] of Object.entries(SECTIONS)) {
      for (const row of rows) hide(`support-${row}`, isHidden(row));
      // A section goes when all its rows are hidden: with neither phone nor e-mail, the whole
      // `support-container` disappears.
      hide(section, rows.every(isHidden));
    }
    hide('logo-block', hidden.includes('logo'));
  }
}
