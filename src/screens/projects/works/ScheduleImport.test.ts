import { expect, onTestFinished, test, vi } from 'vitest';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { showMarkup } from '~/page-framework/dom/testMarkup.testing';
import { ScheduleImport } from './ScheduleImport';

test.each([
  ['is refused', { status: 400, message: 'No' }, 'project.works.import.errorCreatingMpp'],
  ['may still be carried out', { code: 1000, message: 'system.mayBeCreated' }, 'system.mayBeCreated'],
])('an import that %s says so, and a second schedule has to wait', async (_, failure, notice) => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_variant, text) => void notices.push(text)));
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(CommonLogger, 'error').mockImplementation(() => {});
  vi.spyOn(Acl, 'hasAccessByEntity').mockReturnValue(true);
  vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('house');
  const controller = { importMpp: () => Promise.reject(failure) };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(controller as never);

  const content = showMarkup('<div class="item-works"><input type="file" class="import-elements-button"></div>');
  new ScheduleImport({ importTitle: '', importProgress: 0 }).prepareContent(content);
  const files = new DataTransfer();
  for (const name of ['works.mpp', 'more.mpp']) files.items.add(new File([''], name));
  const input = content.find('input')[0] as HTMLInputElement;
  input.files = files.files;
  input.dispatchEvent(new Event('change'));
  await expect.poll(() => notices).toEqual(['app-settings.wait-upload', notice]);
});
