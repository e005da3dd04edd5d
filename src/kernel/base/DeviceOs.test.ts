import { expect, test } from 'vitest';
import { detectSystem } from './DeviceOs';

test.each([
  ['Mozilla/5.0 (Linux; Android 12.1; Pixel) Mobile Safari', 'android', '12.1'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Safari', 'ios', 'x 10.15_7) safari'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 9_3 like) Mobile', 'ios', '9.3'],
  ['Mozilla/5.0 (Windows NT 10.0; Win64) Chrome', 'windows', '10.0'],
  ['Mozilla/5.0 (X11; Linux x86_64) Chrome', 'linux', ''],
  ['curl', 'not-defined', ''],
])('%s', (userAgent, os, version) => {
  expect(detectSystem(userAgent)).toEqual({ os, version });
});
