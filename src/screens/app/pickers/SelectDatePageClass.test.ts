import { expect, test, vi } from 'vitest';
import { Templater } from '~/page-framework/dom/Templater';
import { Route } from '~/page-framework/router/Route';
import { SelectDatePageClass } from './SelectDatePageClass';

const [template] = Object.values(
  import.meta.glob<string>('/src/templates/select-date.html', { query: '?raw', import: 'default', eager: true }),
);
const march = (day: number) => new Date(2024, 2, day).getTime();

test("the bounds of a field that was left by the browser's step back do not move the date of the next", () => {
  Templater.set({ 'select-date': template!, header: '<div></div>' });
  const back = vi.spyOn(Route, 'back').mockReturnValue();
  const page = new SelectDatePageClass();
  page._draw();
  page.preparePage(march(12), { dateBounds: { min: march(10), max: march(15) } });
  page.onHide();

  page.preparePage(march(25));
  page.content!.find('.btn-done').trigger('kvclick');
  expect(back).toHaveBeenCalledOnce();
  expect(page.getDate()).toBe(march(25));
});
