import { notify } from '~/kernel/ports/notify';
import { tryAction } from '~/server/rest/failures/tryAction';
import { MsProjectServerClient } from './MsProjectServerClient';

/** Lets MS Project take over a schedule, and tells the user when the server has agreed to do so. */
export async function synchronizeSchedule(projectId: string): Promise<void> {
  const isAccepted = await tryAction(() => MsProjectServerClient.synchronize(projectId));
  if (isAccepted) notify('info', 'msproject.mspTasks.syncState.onTarnellServer');
}
