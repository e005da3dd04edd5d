import { expect, test } from 'vitest';
import { getParsedSchema } from '../custom-form/getParsedSchema';
import { findErrors } from '../custom-form/findErrors';
import type { ShownForm } from '../custom-form/ShownForm';
import { toCreationForm, toEditForm } from './checklistForms';

const TYPES = { schemaTypes: { text: 'string' }, uiEntries: {} } as const;
const text = { type: 'text' };
const common = { type: 'object', title: 'Where', required: ['title'], properties: { title: text } };
const makeForm = (properties: object): ShownForm => ({
  id: 'form',
  scheme: { required: ['common', 'remark'], order: ['common', 'remark'], properties: { ...properties, remark: text } },
});
const parse = (form: ShownForm) => getParsedSchema(form.scheme as object, TYPES);

test('a new checklist needs only its common fields', () => {
  const { parsedSchema } = parse(toCreationForm(makeForm({ common }))!);
  expect(findErrors(parsedSchema, { common: { title: 'Roof' } })).toEqual([]);
  expect(findErrors(parsedSchema, { common: {} })).toHaveLength(1);
  expect(parsedSchema.properties?.common).not.toHaveProperty('title');
  expect(toCreationForm(makeForm({}))).toBeUndefined();
});

test('the common fields of a checklist are locked, also those in a group', () => {
  const deep = { ...common, properties: { title: text, place: { type: 'object', properties: { floor: text } } } };
  const { parsedUiSchema } = parse(toEditForm(makeForm({ common: deep })));
  const locked = { 'ui:disabled': true };
  expect(parsedUiSchema).toMatchObject({ common: { title: locked, place: { floor: locked } } });
  expect(parsedUiSchema).not.toHaveProperty('remark');
});
