import { expect, test, vi } from 'vitest';
import { createClass, extendClass } from './classBuilding';

test('a class made from a table constructs, overrides and calls its parent', () => {
  class Page {
    trace: string[] = [];
    constructor(id: string) {
      this.trace.push(`page ${id}`);
    }
    show() {
      this.trace.push('show page');
    }
  }
  const TaskPage = createClass(Page, {
    classConstructor(this: Page, id: string) {
      this.trace.push(`task page ${id}`);
    },
    show(this: Page) {
      (TaskPage._parent as Page).show.call(this);
      this.trace.push('show task page');
    },
  }) as typeof Page & { _parent: object };

  const page = new TaskPage('7') as Page & { getClass(): unknown };
  page.show();
  expect(page.trace).toEqual(['page 7', 'task page 7', 'show page', 'show task page']);
  expect(page.getClass()).toBe(TaskPage);

  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  extendClass(TaskPage, { show() {} });
  expect(error.mock.lastCall).toContain('trying to define already defined method in prototype!');
  error.mockRestore();
  page.show();
  expect(page.trace).toHaveLength(6);
});
