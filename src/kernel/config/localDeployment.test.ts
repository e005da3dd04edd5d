import { expect, test } from 'vitest';
import { localDeployment } from './localDeployment';

test.each([
  ['/s/floor-3/', 'floor-3'],
  ['/s/floor-3', 'floor-3'],
  ['/', 'main'],
  ['/some/page.html', 'main'],
])('the page %s talks to the space "%s"', (pathname, space) => {
  const { server } = localDeployment({ origin: 'http://site:3000', hostname: 'site', pathname }).config;
  expect([server.serviceUrl, server.wsStream]).toEqual([
    `http://site:3000/s/${space}/rs`,
    `ws://site:3000/s/${space}/ws/events`,
  ]);
});
