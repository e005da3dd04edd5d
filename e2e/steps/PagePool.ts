import type { EventEmitter } from 'node:events';
import isEqual from 'fast-deep-equal';
import type { Browser, BrowserContextOptions, CDPSession, Page } from 'playwright-core';

interface Pooled {
  /** The options of its context, which can't be changed. */
  key: string;
  page: Page;
  devTools: CDPSession;
  /** Opened by the test, and ended with it. What they have emulated ends with them. */
  sessions: CDPSession[];
  isSpent: boolean;
}

/** Each holds a process of the browser, with the memory of the app. */
const MOST_IDLE = 6;

/** The listeners of the library itself. */
const OWN_EVENTS: readonly unknown[] = ['close', 'crash'];

/** The types hide that the library's objects are emitters of Node's kind. */
function removeListeners(target: object): void {
  const emitter = target as EventEmitter;
  for (const name of emitter.eventNames()) if (!OWN_EVENTS.includes(name)) emitter.removeAllListeners(name);
}

/**
 * Gives a test the page of a former one. To start the app there costs a third of what it costs in a new page: the
 * browser still has the process, and the app's code in it. What a test leaves behind is removed, and a page that can't
 * be cleaned is closed.
 */
export class PagePool {
  private readonly idle: Pooled[] = [];
  private used: Pooled[] = [];

  constructor(
    private readonly browser: Browser,
    private readonly origin: string,
    private readonly prepare: (page: Page) => Promise<unknown>,
  ) {}

  /** `isLasting` says that the test will do to the page what can't be undone. */
  async take(options: BrowserContextOptions, isLasting = false): Promise<Page> {
    const { viewport, ...fixed } = options;
    const key = JSON.stringify(fixed);
    const index = isLasting ? -1 : this.idle.findIndex((each) => each.key === key);
    const taken = index < 0 ? await this.open(key, options) : this.idle.splice(index, 1)[0]!;
    taken.isSpent = isLasting;
    this.used.push(taken);
    if (viewport && !isEqual(viewport, taken.page.viewportSize())) await taken.page.setViewportSize(viewport);
    return taken.page;
  }

  /** The pages of the running test, also those that the app has opened. */
  pages(): Page[] {
    return this.used.flatMap(({ page }) => page.context().pages());
  }

  /** Ends the test's use of its pages. */
  async takeBack(hasFailed: boolean): Promise<void> {
    const { used } = this;
    this.used = [];
    await Promise.all(
      used.map((each) => {
        const close = () => each.page.context().close();
        return hasFailed || each.isSpent ? close() : this.keep(each).catch(close);
      }),
    );
    await Promise.all(this.idle.splice(0, this.idle.length - MOST_IDLE).map(({ page }) => page.context().close()));
  }

  private async keep(pooled: Pooled): Promise<void> {
    const { page, devTools, sessions } = pooled;
    const context = page.context();
    if (page.isClosed() || context.pages().length > 1) return context.close();
    removeListeners(page);
    removeListeners(context);
    const behavior = 'ignoreErrors';
    await Promise.all([
      page.unrouteAll({ behavior }),
      context.unrouteAll({ behavior }),
      context.setOffline(false),
      // It fails for those that the test has ended.
      ...sessions.splice(0).map((session) => session.detach().catch(() => {})),
    ]);
    await page.goto('about:blank');
    // Otherwise the next test begins with the mouse over something.
    await page.mouse.move(-1, -1);
    await devTools.send('Storage.clearDataForOrigin', { origin: this.origin, storageTypes: 'all' });
    await context.clearCookies();
    await devTools.send('Page.resetNavigationHistory');
    this.idle.push(pooled);
  }

  private async open(key: string, options: BrowserContextOptions): Promise<Pooled> {
    const context = await this.browser.newContext(options);
    const page = await context.newPage();
    await this.prepare(page);
    const devTools = await context.newCDPSession(page);
    const pooled: Pooled = { key, page, devTools, sessions: [], isSpent: false };
    const spending =
      <Args extends unknown[], Result>(method: (...args: Args) => Result) =>
      (...args: Args): Result => {
        pooled.isSpent = true;
        return method(...args);
      };
    page.addInitScript = spending(page.addInitScript.bind(page)) as Page['addInitScript'];
    page.routeWebSocket = spending(page.routeWebSocket.bind(page));
    // A further window would get the size that the context began with, which may be that of a former test.
    const openWindow = context.newPage.bind(context);
    context.newPage = async () => {
      const window = await openWindow();
      await window.setViewportSize(page.viewportSize()!);
      return window;
    };
    const openSession = context.newCDPSession.bind(context);
    context.newCDPSession = async (target) => {
      const session = await openSession(target);
      pooled.sessions.push(session);
      return session;
    };
    return pooled;
  }
}
