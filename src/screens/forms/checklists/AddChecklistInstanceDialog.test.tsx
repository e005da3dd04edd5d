import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { renderRoot } from '~/components/root/renderRoot';
import type { CustomFormProps } from '../custom-form/CustomForm';
import { AddChecklistInstanceDialog } from './AddChecklistInstanceDialog';
import { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';

let form: CustomFormProps;
vi.mock('../custom-form/CustomForm', () => ({ CustomForm: (props: CustomFormProps) => ((form = props), null) }));

test('a new checklist keeps its form, and takes no entries while it is being created, but again after a failure', async () => {
  speakInTests('en');
  const presenter = new ChecklistInstanceListPresenter(() => {});
  const showForm = (id: string) =>
    Object.assign(presenter, { formId: id, form: { id, scheme: { properties: { common: {} } } } });
  showForm('safety');
  const creations: ((failure: Error) => void)[] = [];
  const created: unknown[] = [];
  const controller = {
    createEntity: async ({ formId }: { formId: string }) => created.push(formId),
    createFormInstance: () => new Promise((_, reject) => creations.push(reject)),
  };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(controller as never);
  presenter.setAddOpen(true);
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(renderRoot(place, <AddChecklistInstanceDialog presenter={presenter} />));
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
