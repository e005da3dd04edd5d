import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import type { SchemeField } from '~/screens/forms/custom-form/FormScheme';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { CurrentUser, type UserWithClaims } from '~/server/session/CurrentUser';
import { pourHooks } from '../../local/server/sample/formHooks.ts';
import type { Bench } from '../Bench.ts';
import { openTypedForm } from '../openTypedForm.ts';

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
for (let index = 0; index < FIELDS - 2; index++) {
  properties[`field-${index}`] = { ...KINDS[index % KINDS.length], title: `Field ${index}` };
}
const form = { id: 'form', title: 'Concrete pour', scheme: { properties } };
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

const openForm = (ownHooks: typeof hooks) =>
  openTypedForm(new FormInstance({ id: 'i', formId: 'form', data }, user, ownHooks), form);

let scripted: Promise<() => Promise<number>> | undefined;
let plain: typeof scripted;

export const key: Bench = {
  name: `a key in a form of ${FIELDS} fields with all hooks, painted`,
  unit: 'ms',
  limit: 30,
  run: async () => (await (scripted ??= openForm(hooks)))(),
  baseline: { name: 'the form without hooks', run: async () => (await (plain ??= openForm([])))() },
};
