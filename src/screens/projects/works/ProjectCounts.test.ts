import { expect, onTestFinished, test, vi } from 'vitest';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { ProjectExtraInfo } from '~/data/extra-info/ExtraInfos';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import { TaskState } from '~/vocabulary/TaskState';
import { ProjectCountsClass } from './ProjectCounts';

test('without a connection, a browser keeps the numbers that it had; the server leaves out empty projects', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  const isOnline = vi.spyOn(OnlineCheck, 'isOnline');
  const answer = vi.spyOn(ExtraInfoUtils, 'getExtraInfoAsMap');
  const info = { id: 'tower', hasDocumentation: true, stateCounter: [{ state: TaskState.OPENED, count: 7 }] };
  const counts = new ProjectCountsClass(true);
  const openedAfter = async (isConnected: boolean, ...infos: object[]) => {
    isOnline.mockReturnValue(isConnected);
    answer.mockResolvedValue(new Map(infos.map((each) => ['tower', each as ProjectExtraInfo])));
    await counts.update([{ id: 'tower' }]);
    return counts.get('tower').opened;
  };
  expect([await openedAfter(true, info), await openedAfter(false), await openedAfter(true)]).toEqual([7, 7, 0]);
});
