import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useState } from 'react';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import type { CafmMark } from '../cafm/CafmFormData';
import { CafmDialog } from './CafmDialog';

interface Drawing {
  shapes: readonly CafmMark[];
  onChange: (marks: readonly CafmMark[]) => void;
}

let drawing: Drawing;
vi.mock('../cafm/Cafm', () => ({ Cafm: (props: Drawing) => ((drawing = props), null) }));

const toMarks = (...ids: string[]) => ids.map((id) => ({ id }) as CafmMark);
const shown = () => drawing.shapes.map(({ id }) => id).join(' ');
const ready = page.getByRole('button', { name: 'Ready' });

let end = () => {};
beforeAll(() => speakInTests('en'));
afterEach(() => end());

test("a colleague's marks replace those that the user has left as they were, and stay beside those that he has added", async () => {
  const save = vi.fn();
  let store!: (marks: readonly CafmMark[]) => void;
  function Field() {
    const [shapes, setShapes] = useState<readonly CafmMark[]>(toMarks('old'));
    store = setShapes;
    return (
      <CafmDialog
        open
        title="Floor"
        url="/floor"
        readonly={false}
        isWideScreen
        {...{ shapes }}
        onClose={save}
        onChange={save}
      />
    );
  }
  end = renderRoot(document.body.appendChild(document.createElement('div')), <Field />);
  await expect.poll(() => shown()).toBe('old');
  drawing.onChange(toMarks('old', 'mistake'));
  await expect.element(ready).toBeInTheDocument();
  drawing.onChange(toMarks('old'));
  store(toMarks('new'));
  await expect.poll(() => shown()).toBe('new');
  await expect.element(ready).not.toBeInTheDocument();
  drawing.onChange(toMarks('new', 'own'));
  store(toMarks('newer'));
  await ready.click();
  expect(save.mock.calls).toEqual([[toMarks('newer', 'own')]]);
});
