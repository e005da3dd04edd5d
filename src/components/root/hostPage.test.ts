import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { Templater } from '~/page-framework/dom/Templater';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { samplePageId } from '~/vocabulary/samplePageId.testing';
import { hostPage } from './hostPage';
import { mountRoot } from './mountRoot';

const turn = () => new Promise((resolve) => setTimeout(resolve));

test('a hosted screen waits for the data, hears what it missed, and ends with the session', async () => {
  const heard: string[] = [];
  let startData = () => {};
  const data = new Promise<void>((resolve) => (startData = resolve));
  let isLoggedIn = true;
  Templater.set('hosted', '<div><div class="hosted"></div></div>');
  const page = hostPage(
    {
      id: samplePageId('hosted'),
      load: async () => (place) => {
        heard.push(`start in ${place.className}`);
        return {
          onShow: () => heard.push('show'),
          onHide: () => heard.push('hide'),
          onSwitchEnd: (isIn) => heard.push(`in: ${isIn}`),
          end: () => heard.push('end'),
        };
      },
    },
    () => data,
    () => isLoggedIn,
  );
  const show = () => {
    page._draw();
    page.shown = true;
    page.onShow();
    page.onSwitchEnd(true);
  };

  show();
  await turn();
  expect(heard).toEqual([]);
  startData();
  await turn();
  expect(heard.splice(0)).toEqual(['start in hosted', 'show', 'in: true']);

  isLoggedIn = false;
  Broadcast.trig(CalverinEvents.onLogout);
  page.drawn = false;
  page._draw();
  await turn();
  expect(heard.splice(0)).toEqual(['hide', 'end']);

  isLoggedIn = true;
  page._hide();
  show();
  await turn();
  expect(heard).toEqual(['start in hosted', 'show', 'in: true']);
});

test('a page without a template repeats a failed download while shown, and unmounts its screen at a logout while hidden', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  Templater.set('header', '<div class="n-fixed"><h1 class="n-title"></h1></div>');
  let downloads = 0;
  let place: HTMLElement | undefined;
  const draw = (element: HTMLElement) => void mountRoot((place = element), 'rows');
  const page = hostPage(
    {
      id: samplePageId('plain'),
      header: { title: 'Reports' },
      load: () => (++downloads < 4 ? Promise.reject('no connection') : Promise.resolve(draw)),
    },
    async () => {},
    () => true,
  );
  const showFor = async (ms: number) => {
    page._draw();
    page.shown = true;
    await vi.advanceTimersByTimeAsync(ms);
    page._hide();
    await vi.advanceTimersByTimeAsync(60_000);
  };

  await showFor(4000);
  expect(downloads).toBe(2);
  await showFor(4000);
  await expect.poll(() => page.content!.text()).toBe('Reportsrows');
  Broadcast.trig(CalverinEvents.onLogout);
  expect([downloads, place!.textContent, page.content!.text()]).toEqual([4, '', '']);
});
