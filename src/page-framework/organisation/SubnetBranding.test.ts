import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { SubnetBranding } from './SubnetBranding';

const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
const { subnet } = AppConfig;
let element: HTMLElement;

beforeEach(() => {
  element = document.createElement('div');
});

afterEach(() => {
  AppConfig.subnet = subnet;
});

test('the logo is a class, a picture, the default or nothing, and each takes the place of the former', async () => {
  const show = (logo: string, useDefault?: boolean) => {
    AppConfig.subnet = { logo };
    SubnetBranding.setLogo(element, useDefault);
    return element.className;
  };
  element.className = 'own';
  expect(show('.acme')).toEqual('own acme');
  expect(show('')).toEqual('own subnet-logo-default');
  expect(show(PICTURE)).toEqual('own');
  await vi.waitFor(() => expect(element.style.backgroundImage).toContain(PICTURE));
  expect(show('', false)).toEqual('own');
  expect(element.style.backgroundImage).toBe('');
});

test('the name is text', () => {
  AppConfig.subnet = { name: 'A <b> & Co' };
  SubnetBranding.setTitle(element);
  expect(element.textContent).toBe('A <b> & Co');
});
