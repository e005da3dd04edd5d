import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useState } from 'react';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ForgeDocument } from '~/entities/forge-document/ForgeDocument';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import { ForgeField } from './ForgeField';
import type { ForgeModelViewerProps } from './ForgeModelViewer';

let viewer: ForgeModelViewerProps;
vi.mock('./ViewerDialog', () => ({ ViewerDialog: (props: ForgeModelViewerProps) => ((viewer = props), null) }));

const options = { forgeDocuments: [EntityMapper.toDomainEntity(ForgeDocument, { id: 'tower', filename: 'Tower' })] };
const toValue = (documentId: string, ...ids: number[]) =>
  JSON.stringify({ forgeObjects: ids.map((id) => ({ id, name: `${id}` })), documentId });
const camera = { x: 0, y: 0, z: 0 } as never;

beforeAll(() => speakInTests('en'));

test.each([
  ['stay beside those of the user', toValue('tower', 1, 5), [1, 5, 2, 3]],
  ['do not get into another model', toValue('bridge', 7), [1, 2, 3]],
])('objects that a colleague has picked while the viewer is open %s', async (_, theirs, expected) => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  let stored: string | null | undefined;
  let store!: (value: string) => void;
  function Field() {
    const [value, setValue] = useState<string | null | undefined>(toValue('tower', 1));
    [stored, store] = [value, setValue];
    const field = { schema: {}, idSchema: { $id: 'root_place' }, onBlur() {}, onFocus() {}, onUpdate() {} };
    return <ForgeField {...field} formData={value} options={options} onChange={setValue} />;
  }
  const end = renderRoot(document.body.appendChild(document.createElement('div')), <Field />);
  onTestFinished(() => {
    end();
    vi.restoreAllMocks();
  });
  await page.getByText('Tower').click();
  store(theirs);
  await expect.poll(() => stored).toBe(theirs);
  const pick = (...ids: number[]) =>
    viewer.onChange(
      ids.map((id) => ({ id, name: `${id}` })),
      camera,
    );
  pick(1, 2);
  await expect.poll(() => stored).toContain('"id":2');
  pick(1, 2, 3);
  await expect.poll(() => stored).toContain('"id":3');
  const { forgeObjects } = JSON.parse(stored!) as { forgeObjects: { id: number }[] };
  expect(forgeObjects.map(({ id }) => id)).toEqual(expected);
});
