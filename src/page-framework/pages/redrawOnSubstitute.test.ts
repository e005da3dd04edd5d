import { expect, test, vi } from 'vitest';
import { samplePageId } from '~/vocabulary/samplePageId.testing';
import { TemplaterClass } from '../dom/Templater';
import type { BasePageClass } from './BasePageClass';
import { Navigation } from './Navigation';
import { PageInstanceStorageClass } from './PageInstanceStorage';
import { redrawOnSubstitute } from './redrawOnSubstitute';

test('a page is drawn anew when a template inside its own is replaced', () => {
  const templater = new TemplaterClass();
  templater.set({ page: '{{include(row)}}', other: 'other', row: 'row' });
  const pages = new PageInstanceStorageClass();
  for (const viewId of ['page', 'other']) {
    templater.get(viewId);
    pages.savePage({ viewId, getPageId: () => samplePageId(`${viewId}-id`) } as BasePageClass);
  }
  const redraw = vi.spyOn(Navigation, 'redraw').mockReturnThis();
  redrawOnSubstitute(templater, pages);
  templater.setSubstitute({ row: 'another' });
  expect(redraw.mock.calls).toEqual([[['page-id']]]);
  redraw.mockRestore();
});
