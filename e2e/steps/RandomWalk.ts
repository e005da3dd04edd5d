import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type { Fault } from '../../local/server/http/Faults.ts';
import { makeRandom } from '../../src/drawing-core/samplePlan.testing.ts';
import { awaitSync, setFlightMode } from './flightMode.ts';
import type { Space } from './journey.ts';
import { hashOf, logIn } from './loginPage.ts';
import { countTraffic, pause } from './network.ts';
import { rest } from './olderPages.ts';
import { pageAddresses } from './pageAddresses.ts';

const KEYS = ['Escape', 'Enter', 'Tab', 'Shift+Tab', 'ArrowDown', 'ArrowUp', 'Backspace', 'Space', 'Delete', 'KeyF'];
const WORDS = ['1.10', 'null', '"<b>', 'стена', ' '];
const FAULTS: readonly Fault[] = [
  { match: '*', status: 500 },
  { match: '*', drop: true },
  { match: '*', drop: 'answer', nth: 1 },
  { match: '/nrs/*', refuse: 403 },
  { match: '/platform/*', status: 502, body: '<html>Bad gateway</html>' },
  { match: 'GET *', status: 200, body: '' },
  { match: '*', closeSockets: true },
];
const KEPT_STEPS = 12;
const FAULTY_STEPS = 5;
const QUIET_MS = 500;
/** A reload takes the most, which also asks for the app's code. */
const MOST_REQUESTS = 500;
const IDLE_MS = 4000;
/** When the connection goes, each open list asks once or twice more. */
const MOST_WHILE_IDLE = 40;
/** Only a page whose script never returns takes so long on any machine. */
const FROZEN_MS = 60_000;

interface Screen {
  controls: { x: number; y: number; name: string }[];
  /** What the user could not get past, if it stayed. */
  trouble?: string;
}

/** Finds what a tap would reach, and covers and signs of loading that are shown. */
const look = (): Screen => {
  const within = ({ x, y }: { x: number; y: number }) => x >= 0 && y >= 0 && x < innerWidth && y < innerHeight;
  const isPointed = (element: Element | null) => element && getComputedStyle(element).cursor === 'pointer';
  const isControl = (element: Element) =>
    element.matches('button, input, textarea, a[href], .MuiBackdrop-root') ||
    (isPointed(element) && !isPointed(element.parentElement));
  const controls = [...document.querySelectorAll('body *')].filter(isControl).flatMap((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    const place = { x: left + width / 2, y: top + height / 2 };
    if (!width || !within(place) || !element.contains(document.elementFromPoint(place.x, place.y))) return [];
    const name = element.getAttribute('aria-label') || element.textContent?.trim() || element.getAttribute('class');
    return [{ ...place, name: `${element.localName} ${name?.slice(0, 40)}` }];
  });
  const isShown = (element: Element) => element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  const endless = document
    .getAnimations()
    .filter(({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime === Infinity)
    .map(({ effect }) => (effect as KeyframeEffect).target!);
  const covers = document.querySelectorAll('.kv-loading, .kv-overflow-screen:not(.kv-overflow-page-popup)');
  const [cover, loading] = [[...covers].find(isShown), endless.find(isShown)];
  if (cover) return { controls, trouble: `covered: ${cover.outerHTML.slice(0, 200)}` };
  if (loading) return { controls, trouble: `loading: ${loading.outerHTML.slice(0, 200)}` };
  if (!document.body.innerText.trim()) return { controls, trouble: 'a blank screen' };
  return { controls, trouble: controls.length ? undefined : 'nothing can be tapped' };
};

export interface WalkOptions {
  page: Page;
  space: Space;
  user: string;
  seed: number;
  phone: boolean;
  faults: boolean;
}

/** Acts at random, and checks after each step that the app is well. The same seed repeats the same walk. */
export class RandomWalk {
  private readonly random: () => number;
  private readonly start: string;
  private readonly steps: string[] = [];
  private readonly exceptions: string[] = [];
  private faultySteps = 0;

  constructor(private readonly options: WalkOptions) {
    const { page, seed } = options;
    this.random = makeRandom(seed * 7919 + 1);
    this.start = page.url();
    page.on('pageerror', (error) => this.exceptions.push(String(error.stack)));
    page.on('dialog', (dialog) => void dialog.accept('1.10'));
    page.context().on('page', (other) => void other.close());
    const file = { name: 'план "1.10".txt', mimeType: 'text/plain', buffer: Buffer.from('1.10') };
    page.on('filechooser', (chooser) => void chooser.setFiles(file).catch(() => {}));
  }

  async take(count: number): Promise<void> {
    const { page, seed } = this.options;
    try {
      await this.settle();
      for (let step = 0; step < count; step++) await this.act();
      await this.endFaults();
      await this.settle();
      await this.idle();
    } catch (error) {
      const last = this.steps.slice(-KEPT_STEPS).join('\n  ');
      const end = `${last}\n  ${page.url()}\n${String(error)}`;
      throw new Error(`The walk with seed ${seed} failed after ${this.steps.length} steps:\n  ${end}`);
    }
  }

  private async act(): Promise<void> {
    const { page, faults } = this.options;
    if (await page.locator('#email').isVisible()) return this.logIn();
    if (this.faultySteps && !--this.faultySteps) await this.endFaults();
    else if (faults && !this.faultySteps && this.random() < 0.1) await this.beginFault();

    const chance = this.random();
    if (chance < 0.1) await this.open();
    else if (chance < 0.17) await this.step('back', () => page.goBack({ waitUntil: 'commit' }));
    else if (chance < 0.2) await this.step('reload', () => page.reload());
    else if (chance < 0.3) await this.press();
    else if (chance < 0.32) await this.step('idle', () => this.idle());
    else await this.tap();
    await this.settle();
  }

  private pick<Item>(items: readonly Item[]): Item {
    return items[Math.floor(this.random() * items.length)]!;
  }

  private async step(name: string, run: () => Promise<unknown>): Promise<void> {
    const { page, space } = this.options;
    this.steps.push(`${await hashOf(page)} ${name}`);
    await run();
    // Back from the first page, or along a link that leads out of the app.
    if (!page.url().startsWith(space.url)) await page.goto(this.start);
  }

  private async open(): Promise<void> {
    const address = this.pick(Object.values(pageAddresses));
    await this.step(`open ${address}`, () => this.options.page.evaluate((hash) => (location.hash = hash), address));
  }

  private async press(): Promise<void> {
    const { keyboard } = this.options.page;
    const isTyping = this.random() < 0.4;
    const text = this.pick(isTyping ? WORDS : KEYS);
    await this.step(`press ${text}`, () => (isTyping ? keyboard.type(text) : keyboard.press(text)));
  }

  private async tap(): Promise<void> {
    const { page, phone } = this.options;
    const { controls } = await page.evaluate(look);
    const size = page.viewportSize()!;
    const anywhere = { x: size.width * this.random(), y: size.height * this.random(), name: 'anywhere' };
    const { x, y, name } = controls.length && this.random() < 0.9 ? this.pick(controls) : anywhere;
    const target = `tap ${name} at ${Math.round(x)}, ${Math.round(y)}`;
    await this.step(target, () => (phone ? page.touchscreen.tap(x, y) : page.mouse.click(x, y)));
  }

  private async logIn(): Promise<void> {
    const { page, user } = this.options;
    await this.endFaults();
    await this.step('log in', () => logIn(page, user));
    await page.locator('#email').waitFor({ state: 'detached' });
    await this.settle();
  }

  private async beginFault(): Promise<void> {
    const { page, space, phone } = this.options;
    this.faultySteps = 1 + Math.floor(this.random() * FAULTY_STEPS);
    if (phone && this.random() < 0.5) {
      // Offline before that, a phone shows nothing but a message.
      await awaitSync(page);
      return this.step('flight mode', () => setFlightMode(page, true));
    }
    const fault = this.pick(FAULTS);
    await this.step(`fault ${JSON.stringify(fault)}`, () => space.setFaults(fault));
  }

  private async endFaults(): Promise<void> {
    const { page, space, phone } = this.options;
    this.faultySteps = 0;
    if (!this.options.faults) return;
    this.steps.push('no fault');
    await space.clearFaults();
    if (phone) await setFlightMode(page, false);
  }

  /** Waits until nothing is under way any more, and checks what the user is left with. */
  private async settle(): Promise<void> {
    const { page } = this.options;
    const { begun } = countTraffic(page);
    for (let isQuiet = false; !isQuiet;) {
      const before = countTraffic(page);
      await this.wait(QUIET_MS);
      const now = countTraffic(page);
      expect(now.begun - begun, 'requests after one step').toBeLessThan(MOST_REQUESTS);
      isQuiet = !before.open && now.begun === before.begun;
    }
    const findTrouble = async () => {
      const { trouble } = await page.evaluate(look);
      // A list may wait for the server to come back.
      return this.faultySteps && trouble?.startsWith('loading') ? undefined : trouble;
    };
    await expect.poll(findTrouble, { timeout: FROZEN_MS }).toBe(undefined);
    await rest(page);
    expect(this.exceptions).toEqual([]);
  }

  private async idle(): Promise<void> {
    const { page } = this.options;
    // A phone's download may only be pausing.
    if (!this.faultySteps) await page.locator('body:not(.show-header-sync)').waitFor({ timeout: 90_000 });
    const { begun } = countTraffic(page);
    await this.wait(IDLE_MS);
    expect(countTraffic(page).begun - begun, 'requests while idle').toBeLessThan(MOST_WHILE_IDLE);
  }

  private async wait(ms: number): Promise<void> {
    let timer: NodeJS.Timeout | undefined;
    const frozen = new Promise((_, reject) => {
      timer = setTimeout(() => reject(new Error('the page is frozen')), ms + FROZEN_MS);
    });
    await Promise.race([pause(this.options.page, ms), frozen]).finally(() => clearTimeout(timer));
  }
}
