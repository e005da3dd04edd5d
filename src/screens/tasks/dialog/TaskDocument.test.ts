import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { getUnsentEdits } from '~/kernel/ports/getUnsentEdits';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Task } from '~/entities/task/Task';
import { Uploader } from '~/offline-store/uploads/Uploader';
import type { UploadCopy } from '~/vocabulary/events/UploaderEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { ChosenReport } from '../../documents/reports/creator/ReportCreatorViewModel';
import { TaskDocument } from './TaskDocument';

test('one document of a task is made at a time, and the user is told if it lacks something', async () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_variant, key) => void notices.push(key)));
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(getUnsentCreations.fill(async () => new Map([['other', { id: 'other', type: 'task' }]])));
  onTestFinished(getUnsentEdits.fill(async () => ['c']));
  const getByIds = async (ids: string[]) => ids.map((id) => ({ id }));
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByIds } as never);
  const photo = (entryId: string, ancestry: string) => ({ entryId, data: { ancestry } }) as UploadCopy;
  vi.spyOn(Uploader, 'getUploads').mockReturnValue([photo('a', '/p:PROJECT/a:TASK'), photo('b', '/p:PROJECT/b:TASK')]);
  const answers: (() => void)[] = [];
  const createReport = vi.fn(() => new Promise<void>((resolve) => answers.push(resolve)));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ createReport } as never);
  const make = (id: string) => TaskDocument.generateDocument({ id } as Task, {} as ChosenReport);

  const first = make('a');
  void make('a');
  expect(createReport).toHaveBeenCalledOnce();
  void make('c');
  void make('d');
  await new Promise((resolve) => setTimeout(resolve));
  expect(notices).toEqual(['project.remarks.notSentYet', 'project.remarks.notSentYet']);

  Broadcast.trig(CalverinEvents.onLogout);
  expect(TaskDocument.isRunning('a')).toBe(false);
  void make('a');
  answers[0]!();
  await first;
  expect(TaskDocument.isRunning('a')).toBe(true);
});
