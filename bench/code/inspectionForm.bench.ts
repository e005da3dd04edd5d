/*
 * Measures one key typed into the form of an inspection request, with sample hooks attached and
 * with none. Both cases share the stored request, the user and the scheme, so the hooks are the
 * whole difference. The evaluator is started before the hooks are made, and each form is opened by
 * its first run and kept for the later ones.
 */
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import {
  InspectionRequestAggregate,
  type InspectionRequestAggregateDto,
} from '~/entities/inspection-request/InspectionRequestAggregate';
import type { SchemeField } from '~/screens/forms/custom-form/FormScheme';
import { CurrentUser, type UserWithClaims } from '~/server/session/CurrentUser';
import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { makeInspectionHooks } from '../../local/server/sample/inspectionHooks.ts';
import type { Bench } from '../Bench.ts';
import { openTypedForm } from '../openTypedForm.ts';

const FIELDS = 60;
const MOST_MS = 50;

const NAMED = ['work', 'details', 'answer', 'reason'];
/**
 * The four fixed names count towards FIELDS: 60 - 4 leaves field-0 to field-55.
 */
const names = [...NAMED, ...Array.from({ length: FIELDS - NAMED.length }, (_, index) => `field-${index}`)];
const properties = Object.fromEntries(
  names.map((name): [string, SchemeField] => [name, { type: 'text', title: name }]),
);
const form = { id: 'f', title: 'Inspection', scheme: { properties } };

const user = { id: 'u', position: 'Foreman' } as unknown as UserWithClaims;
Object.assign(CurrentUser, { getCurrentUserWithParsedToken: () => user });
await hookEvaluator.start();
const hooks = Object.entries(makeInspectionHooks('accepted', 'rejected')).map(([hookType, text]) => ({
  hookType: hookType as HOOK_TYPE,
  // Compiling waits until the hook is asked for; making the list compiles nothing.
  hook: () => hookEvaluator.compile(text),
}));

const common = { createdDate: 1, owner: 'u', reviewers: ['u'], relationsData: {} };
const stored: InspectionRequestAggregateDto = {
  inspectionRequest: { ...common, id: 'r', formInstanceId: 'i', status: 'new' },
  formInstance: {
    ...common,
    id: 'i',
    formId: 'f',
    isArchived: false,
    data: Object.fromEntries(names.map((name) => [name, 'An answer of the site, as long as they usually are'])),
  },
};

const open = (ownHooks: typeof hooks) => openTypedForm(new InspectionRequestAggregate(stored, user, ownHooks), form);

let scripted: ReturnType<typeof open> | undefined;
let plain: typeof scripted;

export const key: Bench = {
  name: `a key in an inspection request of ${FIELDS} fields with all hooks`,
  unit: 'ms',
  limit: MOST_MS,
  // What is kept is the result of open itself, not the awaited function, so a second run joins an
  // opening still under way.
  run: async () => (await (scripted ??= open(hooks)))(),
  baseline: { name: 'the request without hooks', run: async () => (await (plain ??= open([])))() },
};
