import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { CurrentUser } from '~/server/session/CurrentUser';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Elements } from '~/page-framework/dom/dom';
import { BasePageClass, type PageOptions } from '~/page-framework/pages/BasePageClass';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';

/** What a newer screen hears of the page that hosts it. */
export interface HostedScreen {
  onShow?(): void;
  onHide?(): void;
  onSwitchEnd?(isIn: boolean): void;
  onRouteChanged?(args?: readonly string[]): void;
  /** Lets go of listeners and drawings. */
  end?(): void;
}

export interface HostPageOptions extends PageOptions {
  /** Brings the screen's code when the page is first drawn; what it gives draws the screen. */
  load: () => Promise<(place: HTMLElement, page: BasePageClass) => HostedScreen | void>;
  /** Fills the page's header. */
  prepareHeader?: (content: Elements) => void;
}

const logger = makeLogger('host-page');

class HostPage extends BasePageClass<HostPageOptions> {
  private readonly starts = latestOnly();
  private screen: HostedScreen | undefined;
  /** Without a screen to show, or with one of a former user. */
  private isStale = false;
  private isIn = false;

  constructor(
    options: HostPageOptions,
    private readonly awaitData: () => Promise<void>,
    private readonly isLoggedIn: () => boolean,
  ) {
    super(options);
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.endScreen();
      this.isStale = true;
    });
  }

  override _draw(): void {
    if (this.isStale) this.drawn = false;
    super._draw();
  }

  override prepareDomContent(content: Elements): void {
    this.endScreen();
    this.isStale = !this.isLoggedIn();
    this.options.prepareHeader?.(content);
    const place = content.find(`.${this.id}`).get(0) ?? content.get(0);
    if (place && !this.isStale) void this.startScreen(place);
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

  private async startScreen(place: HTMLElement): Promise<void> {
    const isNewest = this.starts.next();
    try {
      const [makeScreen] = await Promise.all([this.options.load(), this.awaitData()]);
      if (!isNewest()) return;
      this.screen = makeScreen(place, this) ?? {};
      // What happened to the page in the meantime.
      if (this.shown) this.screen.onShow?.();
      if (this.isIn) this.screen.onSwitchEnd?.(true);
    } catch (failure) {
      logger.error(`the screen of "${this.id}" did not start`, failure);
      if (!isNewest()) return;
      this.isStale = true;
      notify('error', 'system.checkServConn');
    }
  }

  private endScreen(): void {
    this.starts.drop();
    const { screen } = this;
    this.screen = undefined;
    screen?.end?.();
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
