import { Broadcast } from '~/kernel/base/Broadcast';
import { UseConfig } from '~/kernel/config/UseConfig';
import { Helper } from '~/kernel/Helper';
import { onRightsChanged } from '~/access/onRightsChanged';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { onOwnTap } from '~/page-framework/dom/onOwnTap';
import { SubnetBranding } from '~/page-framework/organisation/SubnetBranding';
import { BackClick } from '~/page-framework/pages/BackClick';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { type PageId, toPageId } from '~/vocabulary/PageId';
import { DashMenuActions } from './DashMenuActions';
import { DashMenuLinksVisibility } from './DashMenuLinksVisibility';

const KEY = 'dash-menu';
/** Lets the menu close first. */
const SWITCH_AFTER_MS = 100;

/** The older side menu: open while the address has the argument "dash-menu", whose value names the marked row. */
export class DashMenuPopupPageClass extends BasePopupPageClass {
  private pendingPage: PageId | undefined;

  constructor() {
    super({ id: KEY, key: KEY, useRoute: false, fixAsChild: true, overflow: true, weight: 99 });
  }

  override init(): void {
    Helper.onStart(() => Broadcast.on(RouteEvents.changed, () => this.followAddress()));
    UseConfig.bindDone(() => this.applyConfiguration());
    onRightsChanged(() => ProjectsLoading.waitProjectsLoad(() => this.showRows()));
  }

  override prepareDomContent(content: Elements): Elements {
    onOwnTap(content.find('.content'), ({ target }) => this.onTap(dom(target as HTMLElement).closest('.row')));
    this.applyConfiguration();
    return content;
  }

  override onOveflowClick(): void {
    BackClick.backPopupPage(KEY);
  }

  override onShow(): void {
    this.updateActiveItem();
    Navigation.getContainer().addClass('blur-overflow');
    document.body.classList.add('opened-dash-menu');
  }

  override onHide(): void {
    Navigation.getContainer().removeClass('blur-overflow');
    document.body.classList.remove('opened-dash-menu');
  }

  updateActiveItem(): void {
    const name = `link-${RouteCommander.getKey(KEY)}`;
    for (const row of this.content?.find('.row') ?? []) row.classList.toggle('active', row.classList.contains(name));
  }

  callAction(): void {
    const page = this.pendingPage;
    this.pendingPage = undefined;
    if (page) setTimeout(() => Navigation.switchPage(page), SWITCH_AFTER_MS);
  }

  private followAddress(): void {
    if (RouteCommander.getKey(KEY)) this.showPopup();
    else if (this.shown) this.closePopup();
    this.callAction();
  }

  private onTap(row: Elements): void {
    const action = row.attr('data-action') ?? '';
    if (row.length && !Object.hasOwn(DashMenuActions, action)) return;
    this.pendingPage = toPageId(DashMenuActions[action]);
    BackClick.backPopupPage(KEY);
  }

  private applyConfiguration(): void {
    if (!this.content) return;
    SubnetBranding.setLogo(this.content.find('.subnet-logo'), false);
    SubnetBranding.setTitle(this.content.find('.subnet-title'));
    this.showRows();
  }

  private showRows(): void {
    const conditions = Object.entries(DashMenuLinksVisibility);
    for (const row of this.content?.find('.row') ?? []) {
      const target = DashMenuActions[row.dataset.action ?? ''];
      const isRefused = conditions.some(([selector, isShown]) => row.matches(selector) && !isShown());
      row.classList.toggle('tq-hide', isRefused || Boolean(target && !PageInstanceStorage.findByAddress(target)));
    }
  }
}
