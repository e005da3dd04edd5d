import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { AppInfo } from '~/kernel/config/AppInfo';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { dom } from '../dom/dom';
import { makeHeaderParts } from './makeHeaderParts';
import { type HeaderParams, MenuHelperClass } from './MenuHelperClass';

const makeContent = () => dom.parse('<div><div class="n-fixed"><h1 class="n-title">former</h1></div></div>');

beforeAll(() => speakInTests('en'));

test.each<[HeaderParams, string]>([
  [{ title: 'dash-menu.projects' }, 'Projects'],
  [{ title: 'A & <b>B</b>' }, 'A & <b>B</b>'],
  [{ title: 'dash-menu.projects', subTitle: 'Roof' }, 'Projects / Roof'],
  [{ title: '', subTitle: 'Roof' }, 'former'],
  [{ title: '' }, ''],
  [{}, 'former'],
])('the title of %j', (params, text) => {
  const content = makeContent();
  new MenuHelperClass('test').prepareContent(content, params);
  expect(content.text()).toBe(text);
});

test('a header drawn again keeps its title and ends its former side menu', () => {
  const open = new Set<object>();
  const makeMenu = () => {
    const menu = { prepareContent: () => void open.add(menu), onShow() {}, destroy: () => void open.delete(menu) };
    return menu;
  };
  onTestFinished(makeHeaderParts.fill(() => ({ makeMenu })));
  const header = new MenuHelperClass('test');
  header.init({ title: 'dash-menu.projects' });
  header.setSubTitle('Roof');
  header.prepareContent(makeContent());
  const content = makeContent();
  header.prepareContent(content);
  expect(content.text()).toBe('Projects / Roof');
  expect(open.size).toBe(1);
});

test.each([
  ['https://store.example/?a=1&b="><img src=x>', 'https://store.example/?a=1&b="><img src=x>'],
  ['javascript:alert(1)', undefined],
])('the update banner takes the store address %s as a link at most', (address, href) => {
  const getAppUrl = vi.spyOn(AppInfo, 'getAppUrl').mockReturnValue(address);
  onTestFinished(() => getAppUrl.mockRestore());
  const content = dom.parse(
    '<div><div class="n-fixed"><div class="n-message"><p class="message-text"></div></div></div>',
  );
  new MenuHelperClass('test').prepareContent(content);
  expect(Array.from(content.find('.message-text *'), ({ localName }) => localName)).toEqual(['br', 'a']);
  expect(content.find('a').attr('href')).toBe(href);
});
