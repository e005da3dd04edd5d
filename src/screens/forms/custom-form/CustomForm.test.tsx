import { useState } from 'react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import type { FormData } from './clearEmptyFields';
import { CustomForm, type CustomFormHandle } from './CustomForm';
import type { FormScheme } from './FormScheme';

const place = document.body.appendChild(document.createElement('div'));
const field = (name: string) => page.getByRole('textbox', { name });
const onSubmit = vi.fn<(data: FormData) => void>();
let end = () => {};
let data: FormData;
let handle: CustomFormHandle | null;

function Owner({ scheme: first, stored }: { scheme: FormScheme; stored: FormData }) {
  const [scheme] = useState(first);
  const [shown, setShown] = useState(stored);
  data = shown;
  return (
    <CustomForm
      formSchema={{ scheme }}
      formData={shown}
      onChange={setShown}
      onSubmit={onSubmit}
      formRef={(made) => void (handle = made)}
    >
      <button type="button" onClick={() => handle?.submit()}>
        Save
      </button>
    </CustomForm>
  );
}

async function open(scheme: FormScheme, stored: FormData = {}): Promise<void> {
  end = renderRoot(place, <Owner scheme={scheme} stored={stored} />);
  await expect.element(page.getByRole('button', { name: 'Save' })).toBeVisible();
}

const messages = () => Array.from(place.querySelectorAll('p'), ({ textContent }) => textContent);

beforeAll(() => {
  speakInTests('en');
  // That of the app's own page, under which no script may be made from text.
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = "script-src 'self' 'wasm-unsafe-eval'";
  document.head.append(policy);
});
afterEach(() => {
  end();
  onSubmit.mockClear();
});

const REQUIRED = 'Поле обязательно для заполнения';
const NAMES: FormScheme = {
  properties: {
    name: { type: 'text', title: 'Name' },
    site_name: { type: 'text', title: 'Site' },
    place: {
      type: 'object',
      title: 'Place',
      required: ['floor'],
      properties: { floor: { type: 'text', title: 'Floor' } },
    },
  },
  required: ['name', 'site_name'],
};

test('leaving a field changes only its own message', async () => {
  await open(NAMES);
  await field('Floor').click();
  await field('Name').click();
  await expect.poll(messages).toEqual([REQUIRED]);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(messages).toEqual([REQUIRED, REQUIRED, REQUIRED]);
  for (const [left, name] of ['Floor', 'Site', 'Name'].entries()) {
    await field(name).fill('A');
    await userEvent.tab();
    await expect.poll(messages).toHaveLength(2 - left);
  }
  expect(onSubmit).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Save' }).click();
  expect(onSubmit.mock.calls).toEqual([[{ name: 'A', site_name: 'A', place: { floor: 'A' } }]]);
  expect(data).toEqual({ name: 'A', site_name: 'A', place: { floor: 'A' } });
});

test('only what the scheme names as a default is chosen in a new form', async () => {
  const choice = { type: 'radio', oneOf: [{ const: 'yes', title: 'Accepted' }] };
  await open({ properties: { verdict: choice, state: { ...choice, default: 'yes' } } });
  await expect.poll(() => data).toEqual({ state: 'yes' });
});
