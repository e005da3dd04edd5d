import { beforeAll, expect, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { Templater } from '~/page-framework/dom/Templater';
import { ProjectPsdPageClass } from './ProjectPsdPageClass';
import { PsdCreatePopupPageClass } from './PsdCreatePopupPageClass';

const files = import.meta.glob<string>('/src/templates/**/*.html', { query: '?raw', import: 'default', eager: true });

beforeAll(() => {
  speakInTests('en');
  for (const [path, text] of Object.entries(files))
    Templater.set(path.slice('/src/templates/'.length, -'.html'.length), text);
});

const textsOf = (elements: JQuery) => elements.toArray().map(({ textContent }) => textContent.trim());

test('a button of the page waits for its drawing, and takes the place of the one with its key', () => {
  const page = new ProjectPsdPageClass();
  const [former, latter] = [vi.fn(), vi.fn()];
  page.addButton('a', '<a class="extra">former</a>', former);
  page.addButton('b', '<a class="extra">{{project.psd.download}}</a>', () => {});
  page._draw();
  const separators = page.content!.find('.n-separator').length;
  page.addButton('a', '<a class="extra">latter</a>', latter);

  expect(textsOf(page.content!.find('.extra'))).toEqual(['Download', 'latter']);
  expect(page.content!.find('.n-separator')).toHaveLength(separators);
  page.content!.find('.extra').last().trigger('kvclick');
  expect([former, latter].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

test('the popup lists each added source once, as text, and opens by no address', () => {
  const popup = new PsdCreatePopupPageClass();
  const latter = vi.fn();
  popup.addButton('a', 'former', () => {});
  popup._draw();
  popup.addButton('b', '<b>', () => {});
  popup.addButton('a', 'latter', latter);

  expect(textsOf(popup.content!.find('.extra-source'))).toEqual(['<b>', 'latter']);
  popup.content!.find('.extra-source').last().trigger('kvclick');
  expect(latter).toHaveBeenCalledOnce();
  expect(popup.hasAccess()).toBe(false);
});
