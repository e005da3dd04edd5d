import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { MongoId } from '~/kernel/ids/MongoId';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { Document } from '~/entities/document/Document';
import { renderRoot } from '~/components/root/renderRoot';
import { DocumentEvents } from '~/vocabulary/events/entities/DocumentEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { AttachmentsField, type AttachmentsFieldProps } from './AttachmentsField';
import type { DocumentValue } from './DocumentPresenter';
import { DocumentUIController, type OnUploadEnd } from './DocumentUIController';

test.each([
  ['the server can be reached', () => Broadcast.trig(OnlineCheckEvents.changed, 'online')],
  ["a colleague's phone has sent them", () => Broadcast.trig(DocumentEvents.onCreated, { id: 'act' })],
])('files that could not be read are shown once %s', async (_, announce) => {
  const isOnline = vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(false);
  const lookUp = vi.spyOn(DocumentUIController, 'getDocumentsByIds').mockRejectedValue(new Error('no connection'));
  const place = document.body.appendChild(document.createElement('div'));
  const field = {
    schema: {},
    formData: ['act'],
    idSchema: { $id: 'root_acts' },
    onChange: vi.fn(),
    onUpdate: vi.fn(),
    onBlur: vi.fn(),
  };
  const end = renderRoot(place, <AttachmentsField {...field} />);
  onTestFinished(() => {
    end();
    vi.restoreAllMocks();
  });
  await expect.poll(() => lookUp.mock.calls).toHaveLength(1);

  lookUp.mockResolvedValue([{ id: 'act', name: 'act.pdf', url: 'files/act.pdf' } as Document]);
  isOnline.mockReturnValue(true);
  announce();
  await expect.element(page.getByText('act.pdf')).toBeVisible();
  expect(field.onChange).not.toHaveBeenCalled();
});

test('a photo on its way returns to a form from which a simultaneous save has dropped it; its arrival is no edit, and leaves the photos of others as they are by then', async () => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  let arrive: OnUploadEnd = () => {};
  vi.spyOn(DocumentUIController, 'createDocument').mockImplementation(async (_, onEnd) => ((arrive = onEnd), 'own'));
  vi.spyOn(DocumentUIController, 'getDocumentsByIds').mockResolvedValue([]);
  const edits: unknown[] = [];
  let complete: Parameters<AttachmentsFieldProps['onUpdate']>[0];
  let stored: readonly DocumentValue[] = [];
  let store!: (values: readonly DocumentValue[]) => void;
  function Form() {
    const [values, setValues] = useState<readonly DocumentValue[]>([]);
    [stored, store] = [values, setValues];
    return (
      <AttachmentsField
        schema={{}}
        formData={values}
        idSchema={{ $id: 'root' }}
        onChange={(next) => (edits.push(next), setValues(next))}
        onUpdate={(update) => ((complete = update), setValues(update))}
        onBlur={() => {}}
      />
    );
  }
  const place = document.body.appendChild(document.createElement('div'));
  const end = renderRoot(place, <Form />);
  onTestFinished(() => {
    end();
    vi.restoreAllMocks();
  });
  const ids = () => stored.map((value) => (typeof value === 'string' ? value : value.id));
  const input = await vi.waitUntil(() => place.querySelector<HTMLInputElement>('input[type=file]'));
  await userEvent.upload(input, new File(['photo'], 'photo.png', { type: 'image/png' }));
  await expect.poll(ids).toEqual(['own']);
  const others = { id: 'others', name: 'others.png', status: 'UPLOADED', caption: 'From another program' };
  const late = { id: MongoId.create(), url: '', name: '', originalFileName: '', size: 0 };
  store([others, late]);
  await expect.poll(ids).toEqual(['others', late.id, 'own']);
  expect(stored[0]).toMatchObject(others);
  const { length } = edits;
  arrive({ id: 'own', name: 'photo.png', url: 'files/photo.png', status: 'UPLOADED' });
  const own = { id: 'own', url: 'files/photo.png' };
  await expect.poll(() => stored, { timeout: 3000 }).toContainEqual(expect.objectContaining(own));
  expect(edits).toHaveLength(length);
  // The form completes each version that it receives from now on.
  const arrived = { ...late, url: 'files/late.png', name: 'late.png', status: 'UPLOADED' };
  expect(complete!([arrived])).toEqual([arrived]);
});
