import { makeLogger } from '~/kernel/base/makeLogger';
import type { PageId } from '~/vocabulary/PageId';
import { dom, type Elements } from '../dom/dom';
import { Templater } from '../dom/Templater';
import { attempt } from './attempt';

declare module '~/vocabulary/payloads' {
  interface Payloads {
    page: BasePageClass;
  }
}

export interface PageOptions {
  id: PageId;
  /** The page's address; its id, unless `useHistory` is false. */
  alias?: string;
  /** False for a page that no address opens. */
  useHistory?: boolean;
  /** The name of the template; the id when left out. */
  viewId?: string;
  /** A page slides in from the left if its weight is less than that of the page it replaces. */
  weight?: number;
  /** Scrolls inside the page instead of the window: the whole page, or the element that a selector names. */
  internalScroll?: boolean | string;
  disableAnimation?: boolean;
}

const weights = new Map<number, PageId>();
const logger = makeLogger('page');

/**
 * A page of the app, created once and kept. The constructor calls `init` before a subclass's field initialisers run, so
 * a subclass must `declare` the fields that it sets there.
 */
export class BasePageClass<Options extends PageOptions = PageOptions> {
  readonly id: PageId;
  readonly viewId: string;
  readonly alias: string | undefined;
  readonly weight: number;
  drawn = false;
  shown = false;
  sliding = false;
  /** Undefined until the page is drawn. */
  content: Elements | undefined;
  topPos = 0;
  restorePos = true;
  /** The element that scrolls instead of the window; see `internalScroll`. */
  private scrolled: Elements | undefined;

  constructor(readonly options: Options) {
    const { id, useHistory, alias, weight } = options;
    if (!id) logger.error('page id is not defined!');
    this.id = id;
    this.viewId = options.viewId ??= id;
    Templater.get(this.viewId);
    this.alias = useHistory === false ? alias : id;
    if (this.alias?.startsWith('/')) {
      logger.error(`alias of page "${id}" is not correct, must be without "/" character`);
    }
    this.weight = weight ?? 0;
    if (weight !== undefined) this.claimWeight(weight);
    this.init();
  }

  getPageId(): PageId {
    return this.id;
  }

  /** Creates the page's elements, unless it is already drawn. */
  _draw(): void {
    if (this.drawn) return;
    const former = this.content?.detach();
    const markup = Templater.translate(Templater.get(this.viewId) ?? '');
    const drawn = dom.parse(markup).filter('*').first();
    const element = drawn.length ? drawn : dom.parse('<div></div>');
    element.addClass(`kv-page page-${this.id}`);
    this.content = element;
    this.content = attempt(() => this.prepareDomContent(element)) ?? element;
    this.scrolled = this.findScrolled(element);
    former?.empty().remove();
    this.drawn = true;
  }

  _hide(): this {
    if (!this.shown) return this;
    this.shown = false;
    this.content?.hide();
    attempt(() => this.onHide());
    return this;
  }

  _detach(): this {
    this.shown = false;
    this.content?.detach();
    return this;
  }

  _storeTopPos(): void {
    this.topPos = this.scrolled ? (this.scrolled.scrollTop() ?? 0) : window.scrollY;
  }

  _isInternalScrolled(): boolean {
    return Boolean(this.options.internalScroll);
  }

  _restoreTopPos(): void {
    if (this.restorePos && this.canRestorePos()) this.scrollTo(this.topPos);
  }

  _toTop(): void {
    this.scrollTo(0);
  }

  dropScroll(): void {
    this.topPos = 0;
    this._toTop();
  }

  getProp<Name extends keyof Options>(name: Name): Options[Name] | undefined {
    const value = this.options[name];
    if (typeof value !== 'function') return value;
    logger.warn('trying to get not defined initial property of page:', name);
    return undefined;
  }

  init(): void {}

  /** Fills the page's new element. May return another element, which then becomes `content`. */
  prepareDomContent(_content: Elements): Elements | void {}

  canRestorePos(): boolean {
    return true;
  }

  isSliding(): boolean {
    return this.sliding;
  }

  isPopup(): boolean {
    return false;
  }

  onBeforeShow(): void {}

  onShow(): void {}

  /** The page is about to be left, or covered by a popup. */
  onBeforeHide(_byPopup: boolean): void {}

  onHide(): void {}

  /** The switch is over: the page has come in, or gone out. */
  onSwitchEnd(_isIn: boolean): void {}

  /** The arguments of the address have changed while the page is open. */
  onRouteChanged(_args?: readonly string[]): void {}

  /** A switch that involves the page is about to begin. */
  onBeforeChange(_isIn: boolean): void {}

  /** Returns the page's project when the address does not name it. Only some pages implement it. */
  getProjectEntryId?(): Promise<string | null | undefined> | string | null | undefined;

  /** Whether the user may open the page. Undefined leaves the decision to `accessTable`. */
  hasAccess(): boolean | undefined {
    return undefined;
  }

  private claimWeight(weight: number): void {
    const holder = weights.get(weight);
    if (holder === undefined || holder === this.id) weights.set(weight, this.id);
    else logger.warn(`page "${this.id}" trying define weight, that already exists in "${holder}", is it ok?`);
  }

  private findScrolled(element: Elements): Elements | undefined {
    const { internalScroll } = this.options;
    if (!internalScroll) return undefined;
    element.addClass('kv-page-internal-scrolling');
    const inner = typeof internalScroll === 'string' ? element.find(internalScroll).first() : dom([]);
    return inner.length ? inner.addClass('kv-page-inside-container-scroll') : this.content;
  }

  private scrollTo(top: number): void {
    if (this.scrolled) this.scrolled.scrollTop(top);
    else window.scrollTo(0, top);
  }
}
