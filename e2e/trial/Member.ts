import type { Page } from 'playwright-core';
import { setFlightMode } from '../steps/flightMode.ts';
import { goTo, hashOf, logIn } from '../steps/loginPage.ts';
import type { Screen } from './screens.ts';

const START_MS = 5000;

/** One session of a user, in a browser or on a phone. */
export class Member {
  readonly name: string;
  isOffline = false;

  constructor(
    readonly page: Page,
    readonly user: string,
    readonly isPhone: boolean,
    readonly screen: Screen,
  ) {
    this.name = `${user} ${isPhone ? 'on a phone' : 'in a browser'}`;
  }

  /** Waits for the app after each load of the page. It may be unable to start while the server fails. */
  async start(): Promise<void> {
    const { page } = this;
    await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
    await page.addScriptTag({ type: 'module', url: '/services.js' });
    const hasStarted = page.evaluate(() => globalThis.localServices.awaitStartContexts());
    await Promise.race([hasStarted, new Promise((resolve) => setTimeout(resolve, START_MS))]);
  }

  /** Opens its screen unless it is still there. */
  async show(): Promise<void> {
    const { page, screen } = this;
    if ((await hashOf(page)) !== screen.address) await goTo(page, screen.address);
    await screen.open(page);
  }

  async reload(): Promise<void> {
    await this.page.reload();
    await this.start();
  }

  /** As a phone does that needs the memory: local storage goes back in time, too. */
  async kill(): Promise<void> {
    await this.page.evaluate(() => globalThis.localPhone!.kill());
    await this.reload();
  }

  /** On a phone this could cost a confirmed change: it drops what the server does not allow, and says so. */
  async refuseNextChange(): Promise<void> {
    let isRefused = false;
    await this.page.route('**/nrs/task', async (route) => {
      if (isRefused || !['PATCH', 'DELETE'].includes(route.request().method())) return route.fallback();
      isRefused = true;
      await route.fulfill({ status: 403, json: { status: 403 } });
    });
  }

  async setOffline(isOffline: boolean): Promise<void> {
    this.isOffline = isOffline;
    await setFlightMode(this.page, isOffline);
  }

  /** The server may have ended the session meanwhile. */
  async ensureLoggedIn(): Promise<void> {
    const { page, user } = this;
    if (!(await page.locator('.kv-container:not(.kv-slide) #email').isVisible())) return;
    await logIn(page, user);
    await page.locator('.kv-container:not(.kv-slide) #email').waitFor({ state: 'detached' });
  }

  /** Describes the changes that the server lacks. */
  async readUnsentChanges(): Promise<string[]> {
    const commands = await this.page.evaluate(async () => {
      const { localPhone, localServices } = globalThis;
      if (localPhone && !localServices.hasUnsentChanges()) return [];
      if (localPhone) return localPhone.realmDatabase.read({ type: 'COMMAND_QUEUE_TABLE', query: [] });
      const stored = localStorage.getItem('kv-command-queue-storage');
      return stored ? (JSON.parse(stored) as { val: object[] }).val : [];
    });
    return commands.map((command) => `${this.name}: ${JSON.stringify(command)}`);
  }

  async readUnsentUploads(): Promise<string[]> {
    return (await this.page.evaluate(() => globalThis.localServices.hasUnsentUploads())) ? [this.name] : [];
  }
}
