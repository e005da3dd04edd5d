import { expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { statuses } from './statuses';

test('each form reads the statuses anew, and an answer after the logout is dropped', async () => {
  startDataSide.fill(async () => {});
  const [open, done] = [{ id: 1 }, { id: 2 }];
  const read = vi.fn<() => Promise<DictionaryValue[]>>();
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getDictionaryValuesByType: read } as never);
  statuses.install();
  for (const values of [[open], [open, done]]) {
    read.mockResolvedValueOnce(values);
    await statuses.load();
    expect(statuses.values).toEqual(values);
  }
  expect([statuses.find(1), statuses.find('2')], 'a form may store either').toEqual([open, done]);
  const { values } = statuses;
  read.mockResolvedValueOnce([{ ...open }, { ...done }]);
  await statuses.load();
  expect(statuses.values, 'an equal answer draws nothing again').toBe(values);

  read.mockImplementationOnce(async () => (Broadcast.trig(CalverinEvents.onLogout), [open]));
  await statuses.load();
  expect(statuses.values).toEqual([]);
});
