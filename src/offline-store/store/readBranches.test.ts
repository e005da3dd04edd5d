import { expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Folder } from '~/entities/folder/Folder';
import { ObjectType } from '~/vocabulary/ObjectType';
import { readBranches } from './readBranches';

test.each([
  ['a type that the user may not read is left out', { status: 403 }, []],
  ['a type is asked for again after a pause of the server', { status: 429 }, ['f']],
  ['so it is after an error of the server', { status: 500 }, ['f']],
  ['so it is after a lost answer of a server that can be reached', { code: 1000 }, ['f']],
])('%s', async (_, failure, ids) => {
  vi.useFakeTimers();
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  const folders = EntityMapper.toDomainEntities(Folder, [{ id: 'f', ancestry: '/p:PROJECT' }]);
  const getByParentPath = vi.fn().mockRejectedValueOnce(failure).mockResolvedValue(folders);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByParentPath } as never);
  const reading = readBranches(['/p:PROJECT'], [ObjectType.FOLDER]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect((await reading)?.items.map(({ id }) => id)).toEqual(ids);
});

test('a type that the server never answers for holds back only what lies below it', async () => {
  const { PLAN, SHEET, TASK, SHEET_RELATION } = ObjectType;
  vi.useFakeTimers();
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation((type: ObjectType) => {
    const answer = async () => {
      if (type === SHEET) throw { status: 504 };
      return EntityMapper.toDomainEntities(Folder, [{ id: type, ancestry: '/' }]);
    };
    return { getByIds: answer, getByParentPath: answer } as never;
  });
  const reading = readBranches(['/p:PLAN'], [PLAN, SHEET, TASK, SHEET_RELATION]);
  await vi.advanceTimersByTimeAsync(60_000);
  const { items, unreadTypes } = (await reading)!;
  expect([items.map(({ id }) => id), unreadTypes]).toEqual([
    [PLAN, SHEET_RELATION],
    [PLAN, SHEET, TASK],
  ]);
});
