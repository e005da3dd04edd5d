/*
 * Checks the two sources of a position, a picture's own tags and the device. Pictures go through
 * the real reader, and an unreadable one must give nulls instead of a rejection. The question to
 * the device is replaced by a stub that fails a set number of times.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GeolocationBridge } from './GeolocationBridge';
import { GeolocationUtils } from './GeolocationUtils';
import { makePhoto } from './makePhoto.testing';

afterEach(() => vi.restoreAllMocks());

const DAMAGED_HEIC = new Blob([
  new Uint8Array([0, 0, 0, 24]),
  'ftypheic',
  new Uint8Array(4),
  'mif1heic',
  new Uint8Array(999),
]);

test.each([
  ['in the north and east', makePhoto('N', 'E'), { latitude: 55.76, longitude: 37.5 }],
  ['in the south and west', makePhoto('S', 'W'), { latitude: -55.76, longitude: -37.5 }],
  ['nowhere, in a HEIC photo of which only the beginning is left', DAMAGED_HEIC, { latitude: null, longitude: null }],
  ['nowhere, in a file that is no picture', new Blob(['text']), { latitude: null, longitude: null }],
])('a picture was taken %s', async (_, file, expected) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  expect(await GeolocationUtils.getLocationFromImage(file)).toEqual(expected);
});

test.each([
  ['is asked again with less accuracy', 1, { latitude: 1.5, longitude: 2 }],
  ['is given up after the second question', 2, { code: 2, message: 'failure 2' }],
])('the position of the device %s', async (_, failures, expected) => {
  const asked: unknown[] = [];
  vi.spyOn(GeolocationBridge, 'getPosition').mockImplementation((onSuccess, onFail, options) => {
    asked.push(options);
    // With one failure the second question is answered. With two, the error that reaches the
    // caller is that of the second question, hence "failure 2".
    if (asked.length > failures) onSuccess({ coords: { latitude: 1.5, longitude: 2 } } as GeolocationPosition);
    else onFail!({ code: 2, message: `failure ${asked.length}` } as GeolocationPositionError);
  });
  const answer = await GeolocationUtils.getLocationFromDevice().catch((failure: unknown) => failure);
  expect(answer).toEqual(expected);
  // One retry makes two questions at most, and the second leaves the accuracy key out altogether.
  expect(asked).toEqual([{ timeout: 5000, enableHighAccuracy: true }, { timeout: 5000 }]);
});
