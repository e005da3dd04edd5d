import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { notify } from '~/kernel/ports/notify';
import { showFailure } from '~/server/rest/failures/showFailure';
import { translate } from '~/i18n/translate';
import { ApplicationState } from '~/access/ApplicationState';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageCatcher } from '~/page-framework/pages/PageCatcher';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import { DocumentImports } from './DocumentImports';
import { FolderBrowser } from './FolderBrowser';
import { openLoodsmanFolder } from './LoodsmanConnectionService';
import type { OutsideEntry } from './OutsideFolder';

const ID = 'loodsman';
const UP_STATES = { ready: 0, running: 1, done: 2, failed: 10 } as const;

const isOn = () => AppConfig.features.loodsman === true;

/** The address has to name the folder, too, or the document would land in the project. */
function openPage(): void {
  const { pj, fd } = RouteCommander.getAll();
  Navigation.switchPage(ID, { ...(pj && { pj }), ...(fd && { fd }) });
}

/** Offers the page among the sources of a new plan, while the configuration has it. */
function offerPage(): void {
  const popup = PageInstanceStorage.requirePage('psd-create-popup');
  if (isOn()) popup.addButton(ID, translate.getTranslate('loodsman.import'), openPage);
  else popup.removeButton(ID);
}

function leave(): void {
  if (PageCatcher.getLastPage()) Route.back();
  else Navigation.switchPage('dashboard-projects');
}

/** The documents of Loodsman. A tap on one makes a plan of it, at most once: even a failed request may have arrived. */
export class LoodsmanPageClass extends BasePageClass {
  private readonly scope = {
    items: [] as { id: string; title: string; type: 'folder' | 'file'; upState: number }[],
    loading: false,
    hasFailed: false,
  };
  private readonly header = new MenuHelperClass(this.id);
  private readonly browser = new FolderBrowser(() => this.draw());
  private readonly imports = new DocumentImports(() => this.draw());
  private watcher?: ScopeWatcher;

  constructor() {
    super({ id: ID, viewId: 'loodsman/page', weight: 105 });
    UseConfig.on(offerPage);
    Broadcast.on(TranslateEvents.onLangSet, offerPage);
    onEvents(CalverinEvents.onLogout, () => this.browser.close());
    offerPage();
  }

  override hasAccess(): boolean {
    return isOn() && Boolean(ApplicationState.getCurrentParentId());
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'loodsman.title', menuBtn: false, onBackClick: leave });
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    onTap(content, 'loodsman-row', (row) => this.take(row.index()));
    onTap(content, 'do-load-again', () => this.run(this.browser.reload()));
  }

  /** The folder that was open stays open. */
  override onShow(): void {
    this.run(this.browser.folder ? this.browser.reload() : this.browser.start(openLoodsmanFolder()));
  }

  private get isBelowTop(): boolean {
    return this.browser.folder?.wayBack !== undefined;
  }

  private take(index: number): void {
    const { browser } = this;
    if (this.isBelowTop && !index) return this.run(browser.back());
    const entry = browser.entries[index - Number(this.isBelowTop)];
    if (entry?.open) this.run(browser.open(entry.open));
    else if (entry && !this.imports.get(entry.id)) this.add(entry);
  }

  private add({ id, addTo }: OutsideEntry): void {
    const parentId = ApplicationState.getCurrentParentId();
    if (parentId) this.run(this.imports.run(id, () => addTo!(parentId)));
    else notify('error', 'loodsman.nopsd');
  }

  private run(action: Promise<void>): void {
    action.catch((failure: unknown) => showFailure(failure));
  }

  private draw(): void {
    const rows = this.browser.entries.map(({ id, name: title, open }) => {
      const upState: number = UP_STATES[this.imports.get(id) ?? 'ready'];
      return { id, title, type: open ? ('folder' as const) : ('file' as const), upState };
    });
    const up = { id: '', title: '..', type: 'folder', upState: 0 } as const;
    Object.assign(this.scope, {
      items: this.isBelowTop ? [up, ...rows] : rows,
      loading: this.browser.isLoading,
      hasFailed: this.browser.hasFailed,
    });
  }
}
