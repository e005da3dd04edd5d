import { expect, test } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { Templater } from '~/page-framework/dom/Templater';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
import { samplePageId } from '~/vocabulary/samplePageId.testing';
import { hostPage } from './hostPage';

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
