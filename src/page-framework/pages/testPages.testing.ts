import { EventBus } from '~/kernel/base/EventBus';
import { samplePageId } from '~/vocabulary/samplePageId.testing';
import { PageLock } from '../core/PageLock';
import { Templater } from '../dom/Templater';
import type { AddressHistory } from '../router/HashHistory';
import { RouteClass } from '../router/Route';
import { makeRouteCommander } from '../router/RouteCommander';
import { BasePageClass, type PageOptions } from './BasePageClass';
import { BasePopupPageClass } from './BasePopupPageClass';
import { makeCheckAuth } from './CheckAuth';
import { NavigationClass } from './Navigation';
import { PageInstanceStorageClass } from './PageInstanceStorage';
import type { PopupOptions } from './PopupPageBaseClass';
import { PopupsClass } from './Popups';

/** Tests may use any string as a page id. */
type Named<Options> = Omit<Options, 'id' | 'parentPageId'> & { id: string };

/** The history of one test. Like a browser's, it reports `go` asynchronously. */
export class TestHistory implements AddressHistory {
  private entries = ['/'];
  private index = 0;
  private listener = (_address: string) => {};

  read = () => this.entries[this.index]!;
  position = () => this.index;
  isFresh = () => false;
  baseUrl = () => '';
  closeOnBack = () => () => {};
  closeTopmost = () => false;
  isCovered = () => false;

  write(address: string): void {
    const next = address.startsWith('/') ? address : `/${address}`;
    if (next === this.read()) return;
    this.entries = [...this.entries.slice(0, ++this.index), next];
    this.listener(next);
  }

  returnTo(address: string): void {
    this.write(address);
  }

  replace(address: string): void {
    this.entries[this.index] = address;
  }

  go(steps: number): void {
    setTimeout(() => {
      const next = Math.min(Math.max(this.index + steps, 0), this.entries.length - 1);
      if (next === this.index) return;
      this.index = next;
      this.listener(this.read());
    });
  }

  listen(listener: (address: string) => void): void {
    this.listener = listener;
  }
}

/** Pages and popups with an address of their own, drawn into an element that `end` removes. */
export function makeTestPages({ pageTransition = true } = {}) {
  const container = document.createElement('div');
  container.className = 'test-pages';
  document.body.append(container);
  Templater.set('test-page', '<div></div>');

  const bus = new EventBus('pages');
  const settings = { container: '.test-pages', pageTransition, scrollToTopPage: true };
  const route = new RouteClass(new TestHistory(), bus);
  const commander = makeRouteCommander(route, bus);
  const pages = new PageInstanceStorageClass();
  const auth = makeCheckAuth(pages);
  const navigation = new NavigationClass(route, bus, pages, auth, settings);
  const popups = new PopupsClass(navigation, commander, bus, auth, settings, new PageLock(() => {}));
  for (const part of [route, commander, navigation, popups]) part.install((hook) => hook());

  class TestPopup extends BasePopupPageClass {}
  TestPopup.prototype.getPopups = () => popups;

  const save = <Page extends BasePageClass>(page: Page): Page => {
    pages.savePage(page);
    return page;
  };
  return {
    bus,
    route,
    commander,
    auth,
    navigation,
    popups,
    container,
    addPage: ({ id, ...options }: Named<PageOptions>) =>
      save(new BasePageClass({ viewId: 'test-page', ...options, id: samplePageId(id) })),
    addPopup: ({ id, parentPageId = [], ...options }: Named<PopupOptions> & { parentPageId?: string | string[] }) => {
      const parents = [parentPageId].flat().map(samplePageId);
      return save(new TestPopup({ viewId: 'test-page', ...options, id: samplePageId(id), parentPageId: parents }));
    },
    shown: () => Array.from(container.querySelectorAll('.kv-page'), ({ classList }) => classList[1]!.slice(5)),
    end: () => container.remove(),
  };
}
