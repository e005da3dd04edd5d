/*
 * Checks how `readBranches` gathers items below given paths: which failures it repeats, when it
 * waits for the phone's copy, what it reports as unread and how many requests it needs. The server
 * is replaced by a spy on `queryByType`, whose fake queries answer from data made in each test.
 * Ports, spies, timers and the feature flag are shared between tests, so each test registers its
 * own undoing with `onTestFinished`.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { awaitEntityUpdate } from '~/kernel/ports/awaitEntityUpdate';
import { isCopyCurrent } from '~/kernel/ports/isCopyCurrent';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { Folder } from '~/entities/folder/Folder';
import { ObjectType } from '~/vocabulary/ObjectType';
import { readBranches } from './readBranches';

test.each([
  ['a type that the user may not read is left out', { status: 403 }, []],
  ['a type is asked for again after a pause of the server', { status: 429 }, ['f']],
  ['so it is after an error of the server', { status: 500 }, ['f']],
  ['so it is if a load balancer has refused it', { status: 404, data: '404 page not found' }, ['f']],
  ['so it is after a lost answer of a server that can be reached', { code: 1000 }, ['f']],
])('%s', async (_, failure, ids) => {
  vi.useFakeTimers();
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  const folders = EntityMapper.toDomainEntities(Folder, [{ id: 'f', ancestry: '/p:PROJECT' }]);
  // Only the first request fails; a second one would find `f`. The empty list expected for status
  // 403 therefore also shows that no second request was made.
  const getByParentPath = vi.fn().mockRejectedValueOnce(failure).mockResolvedValue(folders);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByParentPath } as never);
  const reading = readBranches(['/p:PROJECT'], [ObjectType.FOLDER]);
  // The read is started without `await`, because its pauses pass only when the fake clock is moved
  // on.
  await vi.advanceTimersByTimeAsync(60_000);
  expect((await reading)?.items.map(({ id }) => id)).toEqual(ids);
});

test('a branch is read when the event that has caused it is in the phone’s copy', async () => {
  let write = () => {};
  const written = new Promise<void>((resolve) => (write = resolve));
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(awaitEntityUpdate.fill(() => written));
  onTestFinished(() => void vi.restoreAllMocks());
  const getByParentPath = vi.fn().mockResolvedValue([]);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByParentPath } as never);
  const reading = readBranches(['/p:PROJECT'], [ObjectType.FOLDER]);
  // Real time passes here, to give a read that doesn't wait for the copy the chance to show
  // itself.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(getByParentPath).not.toHaveBeenCalled();
  write();
  await reading;
  expect(getByParentPath).toHaveBeenCalledOnce();
});

test.each([
  ['before the read', [false, true]],
  ['after it', [true, false]],
])('a branch is asked for again if the phone’s copy still lacks something %s', async (_, answers) => {
  onTestFinished(startDataSide.fill(async () => {}));
  // Each check takes the next answer, so the position of `false` decides whether the copy is
  // behind before or after the read.
  onTestFinished(isCopyCurrent.fill(() => answers.shift()!));
  onTestFinished(() => void vi.restoreAllMocks());
  const getByParentPath = async () => EntityMapper.toDomainEntities(Folder, [{ id: 'f', ancestry: '/p:PROJECT' }]);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByParentPath } as never);
  const found = await readBranches(['/p:PROJECT'], [ObjectType.FOLDER]);
  // The item found is still returned, but its type is reported as unread.
  expect(found).toMatchObject({ items: [{ id: 'f' }], unreadTypes: [ObjectType.FOLDER] });
});

test('a type that the server never answers for holds back only what lies below it', async () => {
  const { PLAN, SHEET, TASK, FOLDER } = ObjectType;
  vi.useFakeTimers();
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation((type: ObjectType) => {
    const answer = async () => {
      if (type === SHEET) throw { status: 504 };
      // Each item has its type as its id, so the ids in the result show which types came through.
      return EntityMapper.toDomainEntities(Folder, [{ id: type, ancestry: '/' }]);
    };
    return { getByIds: answer, getByParentPath: answer } as never;
  });
  const reading = readBranches(['/p:PLAN'], [PLAN, SHEET, TASK, FOLDER]);
  await vi.advanceTimersByTimeAsync(60_000);
  const { items, unreadTypes } = (await reading)!;
  // Sheets fail at every attempt. Tasks were answered but are held back, folders are unaffected,
  // and the plan is returned although its type is also listed as unread.
  expect([items.map(({ id }) => id), unreadTypes]).toEqual([
    [PLAN, FOLDER],
    [PLAN, SHEET, TASK],
  ]);
});

// The columns are whether schedules are enabled, the number of tasks on each sheet, and the
// highest number of requests allowed.
test.each([
  ['small branches are read level by level', false, 3, 14],
  ['so are their tasks, but what lies below very many tasks is read branch by branch', false, 300, 30],
  ['only tasks are read branch by branch if they may lie in schedules', true, 3, 22],
])('%s', async (_, hasSchedules, tasks, most) => {
  const { msproject } = AppConfig.features;
  AppConfig.features.msproject = hasSchedules;
  onTestFinished(() => void (AppConfig.features.msproject = msproject));
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(() => void vi.restoreAllMocks());
  const { PROJECT, FOLDER, PLAN, SHEET, TASK, COMMENT } = ObjectType;
  // Returns the path of the new item, so that nested calls build a branch from the inside out:
  // project, folder, plan, sheet, and then tasks with a comment each.
  const add = (type: ObjectType, id: string, above: string) => {
    items.push({ id, type, ancestry: above });
    return PathUtils.getEntityPath({ id, type, ancestry: above });
  };
  const items: PlainItem[] = [];
  const works = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h'].map((id) => {
    const work = add(PROJECT, id, '/top:PROJECT');
    const sheet = add(SHEET, `${id}-s`, add(PLAN, `${id}-p`, add(FOLDER, `${id}-f`, add(PROJECT, `${id}-w`, work))));
    // This task lies under a schedule item that is neither in `items` nor among the types asked
    // for, so it can't be reached by going down from the parents found.
    if (hasSchedules) add(COMMENT, `${id}-ic`, add(TASK, `${id}-i`, `${work}/${id}-m:MSPTASK`));
    for (let index = 0; index < tasks; index++) add(COMMENT, `${id}-c${index}`, add(TASK, `${id}-t${index}`, sheet));
    return work;
  });
  // Counted before the task `other` is added. That one lies beside the eight branches, so finding
  // it would make the result too large. With 3 tasks and no schedules, each branch has 5 + 2 × 3 =
  // 11 items, 88 in all.
  const wanted = items.length;
  add(TASK, 'other', '/top:PROJECT');

  const requests: string[] = [];
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation((type: ObjectType) => {
    const find = async (isFound: (item: PlainItem) => boolean, address: string) => {
      requests.push(address);
      // All items are built as `Folder` entities, whatever their type, so the real type is set on
      // each instance afterwards.
      return EntityMapper.toDomainEntities(
        Folder,
        items.filter((item) => item.type === type && isFound(item)),
      ).map((item) => Object.defineProperty(item, 'type', { value: type }));
    };
    // The three queries differ in reach: by id, everything below a path, or just the direct
    // children of the listed paths.
    return {
      getByIds: (ids: string[]) => find(({ id }) => ids.includes(id), ids.join()),
      getByParentPath: (path: string) => find(({ ancestry }) => String(ancestry).startsWith(path), path),
      getWhere: ({ value }: { value: string[] }) =>
        find(({ ancestry }) => value.includes(String(ancestry)), value.join()),
    } as never;
  });
  const { items: found, unreadTypes } = (await readBranches(works, [PROJECT, FOLDER, PLAN, SHEET, TASK, COMMENT]))!;
  expect([new Set(found.map(({ id }) => id)).size, unreadTypes]).toEqual([wanted, []]);
  expect(requests.length).toBeLessThanOrEqual(most);
  // Bounds the length of one address as well as the number of requests. With 300 tasks on each of
  // 8 sheets, the paths of all 2400 joined in one request would exceed it.
  expect(Math.max(...requests.map(({ length }) => length))).toBeLessThan(5000);
});
