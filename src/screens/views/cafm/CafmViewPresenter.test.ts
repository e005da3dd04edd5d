import { expect, onTestFinished, test } from 'vitest';
import type { View } from '~/entities/view/View';
import type { Page } from '~/components/view-models/pagedList';
import type { ViewItem } from '../display/ViewItem';
import type { ViewFilterEntry } from '../display/ViewUtils';
import { CafmViewPresenter } from './CafmViewPresenter';

const LONG = { timeout: 20_000 };

/** The second page of the large floor never comes. */
class Floors extends CafmViewPresenter {
  protected override async getByViewId({ offset, limit }: Page, [floor]: readonly ViewFilterEntry[]) {
    if (offset) throw new Error('no connection');
    const count = floor!.params.floor === LARGE ? limit : 2;
    return Array.from({ length: count }, (_, index): ViewItem => ({ id: `${index}` }));
  }
}

const [LARGE, SMALL] = [[{ id: 'large' }], [{ id: 'small' }]];
const choose = (floor: readonly ViewItem[]) => [{ inSidebar: true, params: { floor } }];

test('a drawing with all its pins does not claim to lack those of the former one', async () => {
  const place = document.body.appendChild(document.createElement('div'));
  const floors = new Floors();
  onTestFinished(() => {
    floors.clearView();
    place.remove();
  });
  await floors.showView(place, { view: { id: 'v' } as View }, choose(LARGE));
  await expect.poll(() => floors.isIncomplete, LONG).toBe(true);
  await floors.updateView(choose(SMALL));
  expect([floors.items.length, floors.isIncomplete]).toEqual([2, false]);
});
