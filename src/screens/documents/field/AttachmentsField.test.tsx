import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { Document } from '~/entities/document/Document';
import { renderRoot } from '~/components/root/renderRoot';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { AttachmentsField } from './AttachmentsField';
import { DocumentUIController } from './DocumentUIController';

test('files that could not be read are shown once the server can be reached', async () => {
  const isOnline = vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(false);
  const lookUp = vi.spyOn(DocumentUIController, 'getDocumentsByIds').mockRejectedValue(new Error('no connection'));
  const place = document.body.appendChild(document.createElement('div'));
  const field = { schema: {}, formData: ['act'], idSchema: { $id: 'root_acts' }, onChange: vi.fn(), onBlur: vi.fn() };
  const end = renderRoot(place, <AttachmentsField {...field} />);
  onTestFinished(() => {
    end();
    vi.restoreAllMocks();
  });
  await expect.poll(() => lookUp.mock.calls).toHaveLength(1);

  lookUp.mockResolvedValue([{ id: 'act', name: 'act.pdf', url: 'files/act.pdf' } as Document]);
  isOnline.mockReturnValue(true);
  Broadcast.trig(OnlineCheckEvents.changed, 'online');
  await expect.element(page.getByText('act.pdf')).toBeVisible();
  expect(field.onChange).not.toHaveBeenCalled();
});
