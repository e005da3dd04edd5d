import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { BaseApiService } from '~/server/rest/BaseApiService';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ArchivedScheduleNotice } from './ArchivedScheduleNotice';

test('who has reported in schedules that others have archived is told once, also if the first question is lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  const isAnswering = vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(true);
  const notices: unknown[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  onTestFinished(() => void vi.restoreAllMocks());
  let isLost = true;
  const read = vi.spyOn(BaseApiService.prototype, 'getItems').mockImplementation((async ({
    ids,
    includeArchived,
  }: QueryParams) => {
    if (isLost) throw { code: NO_CONNECTION_CODE };
    return includeArchived ? [{ id: ids, name: ids, archiveInitiator: ids === 'mine' ? 'me' : 'office' }] : [];
  }) as never);
  ArchivedScheduleNotice.install();
  for (const entryId of ['mine', 'replaced']) {
    const data = { id: '1', userId: 'me', type: ObjectType.MSP_TASK, data: {} };
    Broadcast.trig(StreamEvents.onCmdPublishDone, { id: '1', entryId, data, params: { headers: {} } });
  }
  await vi.waitFor(() => expect(console.error).toHaveBeenCalledTimes(2));
  isLost = false;
  read.mockClear();
  Broadcast.trig(OnlineCheckEvents.checked);
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(4));
  await vi.waitFor(() => expect(notices).toHaveLength(1));
  // After a gap, whatever is unanswered is asked again at once.
  isAnswering.mockReturnValueOnce(false);
  Broadcast.trig(OnlineCheckEvents.checked);
  Broadcast.trig(OnlineCheckEvents.checked);
  expect(read).toHaveBeenCalledTimes(4);
});
