import { Broadcast } from '~/kernel/base/Broadcast';
import type { Release } from '~/kernel/base/Release';
import { CurrentUser } from '~/server/session/CurrentUser';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Elements } from '~/page-framework/dom/dom';
import { BasePageClass, type PageOptions } from '~/page-framework/pages/BasePageClass';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
import { loadScreen } from './loadScreen';

/** The page's calls to its screen. `whileShown` makes the first two, which is all that most screens need. */
export interface HostedScreen {
  onShow?(): void;
  /** Also called before `end` if the page is shown then. */
  onHide?(): void;
  onSwitchEnd?(isIn: boolean): void;
  onRouteChanged?(args?: readonly string[]): void;
  /** The screen is thrown away: the page is drawn again, or the user has logged out. */
  end?(): void;
}

export interface HostPageOptions extends PageOptions {
  /** Imports the screen's code when the page is drawn, and returns the function that draws the screen. */
  load: () => Promise<(place: HTMLElement, page: BasePageClass) => HostedScreen | void>;
  /** Fills the page's header. */
  prepareHeader?: (content: Elements) => void;
}

class HostPage extends BasePageClass<HostPageOptions> {
  private screen?: HostedScreen;
  private endScreen?: Release;
  /** The page must be drawn again: its screen did not load, or belonged to a former user. */
  private isStale = false;
  private isIn = false;

  constructor(
    options: HostPageOptions,
    private readonly awaitData: () => Promise<void>,
    private readonly isLoggedIn: () => boolean,
  ) {
    super(options);
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.endScreen?.();
      this.isStale = true;
    });
  }

  override _draw(): void {
    if (this.isStale) this.drawn = false;
    super._draw();
  }

  override prepareDomContent(content: Elements): void {
    this.endScreen?.();
    this.isStale = !this.isLoggedIn();
    this.options.prepareHeader?.(content);
    const place = content.find(`.${this.id}`).get(0) ?? content.get(0);
    if (!place || this.isStale) return;
    this.endScreen = loadScreen(
      () => Promise.all([this.options.load(), this.awaitData()]),
      ([draw]) => this.start(draw(place, this) ?? {}),
      () => (this.isStale = true),
    );
  }

  override onShow(): void {
    this.screen?.onShow?.();
  }

  override onHide(): void {
    this.isIn = false;
    this.screen?.onHide?.();
  }

  override onSwitchEnd(isIn: boolean): void {
    this.isIn = isIn;
    this.screen?.onSwitchEnd?.(isIn);
  }

  override onRouteChanged(args?: readonly string[]): void {
    this.screen?.onRouteChanged?.(args);
  }

  private start(screen: HostedScreen): Release {
    this.screen = screen;
    // The page may have been shown while the code was loading.
    if (this.shown) screen.onShow?.();
    if (this.isIn) screen.onSwitchEnd?.(true);
    return () => {
      this.screen = undefined;
      if (this.shown) screen.onHide?.();
      screen.end?.();
    };
  }
}

/**
 * An older page that hosts a newer screen. The screen starts once entities can be read, anew each time the page is drawn,
 * and ends with the session of its user.
 */
export const hostPage = (
  options: HostPageOptions,
  awaitData: () => Promise<void> = awaitStartContexts,
  isLoggedIn = () => CurrentUser.isLoggedIn(),
): BasePageClass<HostPageOptions> => new HostPage(options, awaitData, isLoggedIn);
