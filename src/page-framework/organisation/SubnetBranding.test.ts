import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { SubnetBranding } from './SubnetBranding';
import { overlayLogo } from './overlayLogo';

const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
const { subnet } = AppConfig;
let element: HTMLElement;
let onOverlay: HTMLElement;
let putBack: () => void;

beforeEach(() => {
  element = document.createElement('div');
  onOverlay = document.createElement('div');
  putBack = overlayLogo.fill(() => onOverlay);
});

afterEach(() => {
  AppConfig.subnet = subnet;
  putBack();
});

test('the logo is a class, a picture, the default or nothing, and each takes the place of the former', async () => {
  const show = (logo: string, useDefault?: boolean) => {
    AppConfig.subnet = { logo };
    SubnetBranding.setLogo(element, useDefault);
    return [element.className, onOverlay.className];
  };
  element.className = onOverlay.className = 'own';
  expect(show('.acme')).toEqual(['own acme', 'own acme']);
  expect(show('')).toEqual(['own subnet-logo-default', 'own subnet-logo-default']);
  expect(show(PICTURE)).toEqual(['own', 'own']);
  await vi.waitFor(() => expect(element.style.backgroundImage).toContain(PICTURE));
  expect(onOverlay.style.backgroundImage).toContain(PICTURE);
  expect(show('', false)).toEqual(['own', 'own']);
  expect(element.style.backgroundImage).toBe('');
});

test('the name is text', () => {
  AppConfig.subnet = { name: 'A <b> & Co' };
  SubnetBranding.setTitle(element);
  expect(element.textContent).toBe('A <b> & Co');
});
