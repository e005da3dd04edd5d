import { expect, onTestFinished, test, vi } from 'vitest';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sheet } from '~/entities/sheet/Sheet';
import { SheetCollection } from '~/offline-store/collections/SheetCollection';
import { PlanSheetMeta } from './PlanSheetMeta';

test('the sheets that the older store lacks are read into it, whatever becomes of the others', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => void vi.restoreAllMocks());
  const asked: string[] = [];
  const getById = async (id: string) => {
    asked.push(id);
    if (id === 'refused') throw new Error('no right');
    return id === 'gone' ? undefined : Object.assign(new Sheet(), { id, name: `Sheet ${id}` });
  };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  SheetCollection.pushNewItem({ id: 'known', name: 'Kept' });
  const done = vi.fn();
  await PlanSheetMeta.loadSheetsByIds(['known', 'refused', 'gone', 'new'], done);
  expect([asked, done.mock.calls.length]).toEqual([['refused', 'gone', 'new'], 1]);
  expect(['known', 'new'].map((id) => SheetCollection.getItemById(id)?.name)).toEqual(['Kept', 'Sheet new']);
  expect(PlanSheetMeta._getSyncerInfo('plan')).toEqual({ lastId: undefined, lenCmds: 0 });
});
