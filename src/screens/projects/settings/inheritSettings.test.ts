import { expect, test } from 'vitest';
import { inheritSettings } from './inheritSettings';

test.each([
  ['the nearest value wins', [{ reportCity: 'A' }, { reportCity: 'B' }, { reportCity: '' }], { reportCity: 'B' }],
  ['each field has its own nearest', [{ code: 'R' }, { objectName: 'N' }, {}], { code: 'R', objectName: 'N' }],
  ['Sunday is a day', [{ startDayOfWeek: 1 }, { startDayOfWeek: 0 }], { startDayOfWeek: 0 }],
  ['midnight is no time', [{ notifyTime: 5 }, { notifyTime: 0 }], { notifyTime: 5 }],
  ['but a project with nothing above it keeps it', [{ notifyTime: 0 }], { notifyTime: 0 }],
])('%s', (_, chain, settings) => {
  expect(inheritSettings(chain)).toEqual(settings);
});
