/*
 * Measures the time from a key press to the painted letter in a form of 100 fields, once with all
 * sample hooks and once with none. A change runs in a circle: the form reports it, the session
 * takes it, and the observing component renders the form again with the session's data. The
 * current user is replaced and the hook evaluator started before a form is opened. Each variant is
 * opened once and kept, so later runs type into the same form.
 */
import { observer } from 'mobx-react-lite';
import { createElement } from 'react';
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import { renderRoot } from '~/components/root/renderRoot';
import { CustomForm } from '~/screens/forms/custom-form/CustomForm';
import type { SchemeField } from '~/screens/forms/custom-form/FormScheme';
import { FormSession } from '~/screens/forms/session/FormSession';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { CurrentUser, type UserWithClaims } from '~/server/session/CurrentUser';
import { pourHooks } from '../local/server/sample/formHooks.ts';
import type { Bench } from './Bench.ts';

const FIELDS = 100;
const oneOf = ['yes', 'no'].map((answer) => ({ const: answer, title: answer }));
const KINDS: readonly SchemeField[] = [
  { type: 'text' },
  { type: 'number' },
  { type: 'date' },
  { type: 'select', oneOf },
  { type: 'radio', oneOf },
];

const properties: Record<string, SchemeField> = { temperature: { type: 'text' }, verdict: { type: 'text' } };
// Two fields are named above, so 98 follow, and their kinds repeat in steps of five.
for (let index = 0; index < FIELDS - 2; index++) {
  properties[`field-${index}`] = { ...KINDS[index % KINDS.length], title: `Field ${index}` };
}
const form = { id: 'form', title: 'Concrete pour', scheme: { properties } };
/**
 * Position 2 is field-0, position 7 is field-5 and so on, since two named fields come first. These
 * are the text fields, 20 of them, so the text answer never lands in a date or a number.
 */
const data = Object.fromEntries(
  Object.keys(properties)
    .filter((_, index) => index % KINDS.length === 2)
    .map((key) => [key, 'An answer of the site']),
);

const user = { id: 'u', position: 'Foreman' } as unknown as UserWithClaims;
Object.assign(CurrentUser, { getCurrentUserWithParsedToken: () => user });
await hookEvaluator.start();
const hooks = Object.entries(pourHooks).map(([hookType, text]) => ({
  hookType: hookType as HOOK_TYPE,
  hook: () => hookEvaluator.compile(text),
}));
if (hooks.length !== Object.keys(HOOK_TYPE).length) throw new Error('the sample lacks a hook');

/** Opens the form as its dialog does. Returns the time from a key to the frame that shows the letter. */
async function openForm(ownHooks: typeof hooks): Promise<() => Promise<number>> {
  const session = new FormSession<FormInstance>();
  session.receive(new FormInstance({ id: 'i', formId: 'form', data }, user, ownHooks), form);
  // Reads the session while rendering, so a change of its data or of hasChanges draws the form
  // again.
  const Dialog = observer(() =>
    createElement(CustomForm, {
      formSchema: session.form,
      formData: session.item!.data as Record<string, unknown>,
      onChange: (changed) => session.changeData(changed),
      onSubmit: () => {},
      className: session.hasChanges ? 'changed' : undefined,
    }),
  );
  const place = document.body.appendChild(document.createElement('div'));
  renderRoot(place, createElement(Dialog));
  const find = () => place.querySelector<HTMLInputElement>('input[type=text]:enabled');
  // The form may appear some frames later; typing needs an enabled text field.
  while (!find()) await new Promise(requestAnimationFrame);
  return async () => {
    const input = find()!;
    const requests = performance.getEntriesByType('resource').length;
    input.focus();
    const length = input.value.length;
    const startedAt = performance.now();
    document.execCommand('insertText', false, 'a');
    await new Promise(requestAnimationFrame);
    await new Promise((painted) => setTimeout(painted));
    const time = performance.now() - startedAt;
    // A letter that was dropped would give a good time for nothing, so the text must have grown by
    // exactly one.
    if (input.value.length !== length + 1) throw new Error('the letter is not shown');
    if (performance.getEntriesByType('resource').length !== requests) throw new Error('a key has sent a request');
    return time;
  };
}

/**
 * Holds the promise and not its result, so runs that overlap would still share one form. The
 * opening isn't part of the figure, as the returned function takes the time itself.
 */
let scripted: Promise<() => Promise<number>> | undefined;
let plain: typeof scripted;

export const key: Bench = {
  name: `a key in a form of ${FIELDS} fields with all hooks, painted`,
  unit: 'ms',
  limit: 30,
  run: async () => (await (scripted ??= openForm(hooks)))(),
  baseline: { name: 'the form without hooks', run: async () => (await (plain ??= openForm([])))() },
};
