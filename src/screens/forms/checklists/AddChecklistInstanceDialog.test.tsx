import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { renderRoot } from '~/components/root/renderRoot';
import type { CustomFormProps } from '../custom-form/CustomForm';
import { AddChecklistInstanceDialog } from './AddChecklistInstanceDialog';
import { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';

let form: CustomFormProps;
vi.mock('../custom-form/CustomForm', () => ({ CustomForm: (props: CustomFormProps) => ((form = props), null) }));

/** A page that shows the checklists of a form. */
function openPage(formId: string) {
  speakInTests('en');
  const presenter = new ChecklistInstanceListPresenter(() => {});
  const showForm = (id: string) =>
    Object.assign(presenter, { formId: id, form: { id, scheme: { properties: { common: {} } } } });
  showForm(formId);
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(renderRoot(place, <AddChecklistInstanceDialog presenter={presenter} />));
  return { presenter, showForm };
}

test('a new checklist keeps its form, and takes no entries while it is being created, but again after a failure', async () => {
  const { presenter, showForm } = openPage('safety');
  const creations: ((failure: Error) => void)[] = [];
  const created: unknown[] = [];
  const controller = {
    createEntity: async ({ formId }: { formId: string }) => created.push(formId),
    createFormInstance: () => new Promise((_, reject) => creations.push(reject)),
  };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(controller as never);
  presenter.setAddOpen(true);
  await expect.poll(() => form).toBeDefined();
  const enter = (title: string) => {
    flushSync(() => form.onChange({ title }, true));
    return form.formData;
  };
  expect(enter('Roof')).toEqual({ title: 'Roof' });
  form.onSubmit({ title: 'Roof' });
  expect(enter('Roof and walls')).toEqual({ title: 'Roof' });
  await expect.poll(() => creations).toHaveLength(1);
  creations[0]!(new Error('No answer'));
  await expect.poll(() => enter('Roof and walls')).toEqual({ title: 'Roof and walls' });

  // A link has led to the checklists of another form.
  showForm('scaffold');
  form.onSubmit({ title: 'Roof and walls' });
  expect(created).toEqual(['safety', 'safety']);
  presenter.setAddOpen(true);
  await expect.poll(() => enter('Cellar')).toEqual({ title: 'Cellar' });
});

test('what was entered for a new checklist returns after a kill, but not in that of another form, nor once it is created', async () => {
  const kept = new Map<string, string>();
  vi.spyOn(DraftStorage, 'read').mockImplementation(async (place) => kept.get(place) ?? '');
  vi.spyOn(DraftStorage, 'save').mockImplementation(async (place, text) => void kept.set(place, text));
  const controller = { createEntity: async () => ({}), createFormInstance: async () => {} };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(controller as never);
  const read = () => [...kept.values()].join('');
  const { presenter, showForm } = openPage('safety');
  const open = () => presenter.setAddOpen(true);
  const close = () => presenter.setAddOpen(false);

  open();
  await expect.poll(() => kept.size).toBe(1);
  flushSync(() => form.onChange({ date: 'today' }, false));
  expect(read()).toBe('');
  expect(window.dispatchEvent(new Event('beforeunload', { cancelable: true })), 'nothing to lose').toBe(true);
  form.onChange({ date: 'today', area: 'Roof' }, true);
  await expect.poll(read).toContain('Roof');
  const atKill = [...kept];
  close();
  await expect.poll(read).toBe('');
  for (const [place, text] of atKill) kept.set(place, text);

  showForm('scaffold');
  open();
  await expect.poll(() => kept.size).toBe(2);
  expect(form.formData).toEqual({});
  close();
  showForm('safety');
  open();
  await expect.poll(() => form.formData).toEqual({ date: 'today', area: 'Roof' });
  form.onSubmit(form.formData!);
  await expect.poll(read).toBe('');
});
