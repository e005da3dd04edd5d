import { ContainerModule } from 'inversify';
import { expect, onTestFinished, test, vi } from 'vitest';
import { DiContainer } from '~/kernel/injection/DiContainer';
import type { View } from '~/entities/view/View';
import type { Page } from '~/components/lists/pagedList';
import { FormInstanceDiType } from '~/screens/forms/instances/FormInstanceDiType';
import type { ViewItem } from '../display/ViewItem';
import type { ViewFilterEntry } from '../display/ViewUtils';
import type { CafmMark } from './CafmFormData';
import { CafmViewPresenter } from './CafmViewPresenter';

const mayDiscard = vi.hoisted(() => vi.fn(async () => true));
vi.mock('~/components/dialogs/confirm/confirmDiscard', () => ({ confirmDiscard: mayDiscard }));

/** The second page of a large floor never comes. */
class Floors extends CafmViewPresenter {
  readonly failures: (() => void)[] = [];

  protected override async getByViewId({ offset, limit }: Page, [floor]: readonly ViewFilterEntry[]) {
    if (offset) await new Promise((_, reject) => this.failures.push(() => reject(new Error('no connection'))));
    const count = floor!.params.floor === SMALL ? 2 : limit;
    return Array.from({ length: count }, (_, index): ViewItem => ({ id: `${index}` }));
  }
}

const [LARGE, OTHER, SMALL] = [[{ id: 'large' }], [{ id: 'other' }], [{ id: 'small' }]];
const choose = (floor: readonly ViewItem[]) => [{ inSidebar: true, params: { floor } }];

function makeFloors() {
  const place = document.body.appendChild(document.createElement('div'));
  const floors = new Floors();
  onTestFinished(() => {
    floors.clearView();
    place.remove();
  });
  return { floors, place };
}

test('a drawing claims to lack its own pins, and not those of the former one', async () => {
  const { floors, place } = makeFloors();
  await floors.showView(place, { view: { id: 'v' } as View }, choose(LARGE));
  await expect.poll(() => floors.failures.length).toBe(1);
  await floors.updateView(choose(OTHER));
  await expect.poll(() => floors.failures.length).toBe(2);
  floors.failures[1]!();
  await expect.poll(() => floors.isIncomplete).toBe(true);
  floors.failures[0]!();
  await new Promise((resolve) => setTimeout(resolve));
  expect(floors.isIncomplete).toBe(true);
  await floors.updateView(choose(SMALL));
  expect([floors.items.length, floors.isIncomplete]).toEqual([2, false]);
});

test('each item has its own pin, though scripts have given several one id or none', async () => {
  const place = document.body.appendChild(document.createElement('div'));
  class Pins extends CafmViewPresenter {
    protected override getByViewId = async () =>
      [{ id: 'pin' }, { id: 'pin' }, {}].map((pin, index): ViewItem => ({ id: `${index}`, pin }));

    override toRenderItem = (item: ViewItem) => item;
  }
  const pins = new Pins();
  onTestFinished(() => {
    pins.clearView();
    place.remove();
  });
  await pins.showView(place, { view: { id: 'v' } as View });
  expect(pins.shapes.map(({ id }) => id)).toEqual(['pin', '1', '2']);
  pins.setFocusedId('2');
  expect(pins.shapes.map(({ id }) => id)).toEqual(['mark 0']);
});

test('back from a new item cancels its form, which may still be loading', async () => {
  const dialog = { isOpening: true, showModal: vi.fn(() => new Promise(() => {})), onClose: vi.fn() };
  const dialogs = new ContainerModule(
    ({ bind }) => void bind(FormInstanceDiType.AddFormInstanceDialogPresenter).toConstantValue(dialog),
  );
  DiContainer.load(dialogs);
  onTestFinished(() => DiContainer.unload(dialogs));
  const { floors, place } = makeFloors();
  void floors.showView(place, { view: { id: 'v', forCreate: { type: 'formInstance' } } as View }, choose(SMALL));
  void floors.onClickSave();
  await expect.poll(() => dialog.showModal.mock.calls.length).toBe(1);
  void floors.onClickBack();
  expect(dialog.onClose).toHaveBeenCalledOnce();
});

test('whoever steps back from the marks of a new item is asked, and can stay', async () => {
  const { floors, place } = makeFloors();
  const setTitle = vi.fn();
  void floors.showView(place, { view: { id: 'v' } as View, setTitle }, choose([{ id: 'floor', src: 'floor' }]));
  floors.onAddItem();
  floors.onChangeShapes([{ id: 'own' } as CafmMark]);
  setTitle.mockClear();
  mayDiscard.mockResolvedValueOnce(false);
  await floors.onClickBack();
  expect([floors.isCreation, floors.shapesForCreate.length, setTitle.mock.calls.length]).toEqual([true, 1, 0]);
  await floors.onClickBack();
  expect([floors.isCreation, setTitle.mock.calls]).toEqual([false, [[]]]);
});
