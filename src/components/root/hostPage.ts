import { Broadcast } from '~/kernel/base/Broadcast';
import type { Release } from '~/kernel/base/Release';
import { CurrentUser } from '~/server/session/CurrentUser';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Elements } from '~/page-framework/dom/dom';
import { Templater } from '~/page-framework/dom/Templater';
import { type HeaderParams, MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { attempt } from '~/page-framework/pages/attempt';
import { BasePageClass, type PageOptions } from '~/page-framework/pages/BasePageClass';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { loadScreen } from './loadScreen';

/** The page's calls to its screen. `whileShown` makes the first two, which is all that most screens need. */
export interface HostedScreen {
  onShow?(): void;
  /** Also called before `end` if the page is shown then. */
  onHide?(): void;
  onSwitchEnd?(isIn: boolean): void;
  onRouteChanged?(args?: readonly string[]): void;
  /** The page is drawn again, or the user has logged out. What `renderRoot` drew into the place is unmounted next. */
  end?(): void;
}

/** Runs each time the page is drawn, so whatever it creates belongs to one user and one language. */
export type DrawScreen = (place: HTMLElement, header: MenuHelperClass) => HostedScreen | void;

export interface HostPageOptions extends PageOptions {
  /** Imports the screen's code when the page is drawn. */
  load: () => Promise<DrawScreen>;
  header?: HeaderParams;
  /** Whether the configuration has what the page shows. Without it neither a menu nor an address leads to the page. */
  isOn?: () => boolean;
}

class HostPage extends BasePageClass<HostPageOptions> {
  private readonly header = new MenuHelperClass(this.id);
  private screen?: HostedScreen;
  private endScreen?: Release;
  /** The page must be drawn again: its screen has been released. */
  private isStale = false;
  private isIn = false;

  constructor(
    options: HostPageOptions,
    private readonly awaitData: () => Promise<void>,
    private readonly isLoggedIn: () => boolean,
  ) {
    super(options);
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.release();
      this.header.destroy();
    });
  }

  override _draw(): void {
    if (this.isStale) this.drawn = false;
    super._draw();
  }

  override prepareDomContent(content: Elements): void {
    this.endScreen?.();
    this.isStale = !this.isLoggedIn();
    this.header.prepareContent(content, this.options.header ?? {});
    if (this.isStale) return;
    this.endScreen = loadScreen(
      () => Promise.all([this.options.load(), this.awaitData()]),
      ([draw]) => this.start(draw, content.find(`.${this.id}`)),
    );
  }

  override hasAccess(): boolean | undefined {
    return this.options.isOn?.() === false ? false : undefined;
  }

  override onShow(): void {
    this.screen?.onShow?.();
  }

  override onHide(): void {
    this.isIn = false;
    if (this.screen) this.screen.onHide?.();
    // Only a page that is shown repeats a failed download.
    else this.release();
  }

  override onSwitchEnd(isIn: boolean): void {
    this.isIn = isIn;
    this.screen?.onSwitchEnd?.(isIn);
  }

  override onRouteChanged(args?: readonly string[]): void {
    this.screen?.onRouteChanged?.(args);
  }

  private release(): void {
    this.endScreen?.();
    this.isStale = true;
  }

  private start(draw: DrawScreen, place: Elements): Release {
    const screen: HostedScreen = draw(place[0]!, this.header) ?? {};
    this.screen = screen;
    // The page may have been shown while the code was loading.
    if (this.shown) attempt(() => screen.onShow?.());
    if (this.isIn) attempt(() => screen.onSwitchEnd?.(true));
    return () => {
      this.screen = undefined;
      if (this.shown) screen.onHide?.();
      screen.end?.();
      place.remove();
    };
  }
}

/**
 * An older page that hosts a newer screen. The screen starts once entities can be read, anew each time the page is
 * drawn, and ends with the session. If the page has a template, that holds an element whose class is the page's id.
 */
export function hostPage(
  options: HostPageOptions,
  awaitData: () => Promise<void> = awaitStartContexts,
  isLoggedIn = () => CurrentUser.isLoggedIn(),
): BasePageClass<HostPageOptions> {
  const { id, viewId = id } = options;
  if (!Templater.has(viewId)) Templater.set(viewId, `<div>{{include(header)}}<div class="${id}"></div></div>`);
  return new HostPage(options, awaitData, isLoggedIn);
}
