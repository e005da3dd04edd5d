import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Normative } from '~/entities/normative/Normative';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { renderRoot } from '~/components/root/renderRoot';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ShortTaskDialog } from './ShortTaskDialog';
import { ShortTaskDialogPresenter } from './ShortTaskDialogPresenter';
import type { NewTask } from './TaskCreationLauncher';

// An open dialog keeps its place among the drafts.
afterEach(() => Broadcast.trig(CalverinEvents.onLogout));

test('a due date with a short year counts, and half a date is never dropped: the task waits for the rest', async () => {
  const presenter = new ShortTaskDialogPresenter();
  presenter.initUsers = () => Promise.resolve();
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(renderRoot(place, <ShortTaskDialog presenter={presenter} />));
  const dates: unknown[] = [];
  const onCreate = async ({ dueDate }: NewTask) => (dates.push(dueDate), false);
  presenter.showModal({ onCreate, onCreateAndOpen: onCreate, getCurrentAncestry: () => '/p' });

  const create = page.getByRole('button', { name: 'Create', exact: true });
  await page.getByRole('textbox').first().fill('Crack');
  for (const typed of ['05.12', '05.12.31', '']) {
    await page.getByRole('textbox', { name: 'Due date' }).fill(typed);
    await create.click();
  }
  expect(dates).toEqual([new Date(2031, 11, 5, 23, 59, 59, 999).getTime(), null]);
});

test('the dialog takes no entries while the task is being created, since it closes then', async () => {
  const presenter = new ShortTaskDialogPresenter();
  presenter.initUsers = () => Promise.resolve();
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(renderRoot(place, <ShortTaskDialog presenter={presenter} />));
  let end = (_isCreated: boolean) => {};
  const onCreate = () => new Promise<boolean>((resolve) => (end = resolve));
  presenter.showModal({ onCreate, onCreateAndOpen: onCreate, getCurrentAncestry: () => '/p' });

  const title = page.getByRole('textbox').first();
  const create = page.getByRole('button', { name: 'Create', exact: true });
  await title.fill('Crack');
  const field = title.element() as HTMLElement;
  const type = async (text: string) => {
    field.focus();
    await userEvent.keyboard(text);
  };
  await create.click();
  await expect.element(create).toBeDisabled();
  await type(' in the wall');
  expect(presenter.title).toBe('Crack');

  end(false);
  await expect.element(create).toBeEnabled();
  await type(' in the roof');
  expect(presenter.title).toBe('Crack in the roof');
});

test('a template that is taken back leaves what the user has written himself', async () => {
  const clause = Object.assign(new Normative(), { maskedTitle: 'Screed', maskedDescription: 'Even to 2 mm' });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: async () => clause } as never);
  const presenter = new ShortTaskDialogPresenter();
  await presenter.onSelectNormative(['n']);
  presenter.onChangeDescription('Even to 2 mm. Axis 4');
  presenter.onRemoveNormative();
  expect([presenter.title, presenter.description]).toEqual(['', 'Even to 2 mm. Axis 4']);
});

test('a template that arrives late leaves what was typed since it was chosen, and the new task waits for it', async () => {
  const clause = Object.assign(new Normative(), { maskedTitle: 'Screed', maskedDescription: 'Even to 2 mm' });
  let arrive = (_clause: Normative) => {};
  const getById = () => new Promise((resolve) => (arrive = resolve));
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  const presenter = new ShortTaskDialogPresenter();
  presenter.initUsers = () => Promise.resolve();
  const created: NewTask[] = [];
  const onCreate = async (task: NewTask) => created.push(task) > 0;
  presenter.showModal({ onCreate, onCreateAndOpen: onCreate, getCurrentAncestry: () => '/p' });

  void presenter.onSelectNormative(['n']);
  presenter.onChangeDescription('Axis 4');
  const creation = presenter.onCreateClick();
  arrive(clause);
  await creation;
  expect(created).toMatchObject([{ title: 'Screed', description: 'Axis 4', docTitle: 'Screed' }]);
});

test('on a phone a new issue that is being written returns after a kill with its template, but not in another project, nor once it is created', async () => {
  const kept = new Map<string, string>();
  vi.spyOn(DraftStorage, 'read').mockImplementation(async (place) => kept.get(place) ?? '');
  vi.spyOn(DraftStorage, 'save').mockImplementation(async (place, text) => void kept.set(place, text));
  const clause = Object.assign(new Normative(), { id: 'n', maskedTitle: 'Screed' });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: async () => clause } as never);
  const created: NewTask[] = [];
  const open = (projectId = 'site') => {
    const presenter = new ShortTaskDialogPresenter();
    presenter.initUsers = () => Promise.resolve();
    const onCreate = async (task: NewTask) => created.push(task) > 0;
    presenter.showModal({ projectId, onCreate, onCreateAndOpen: onCreate, getCurrentAncestry: () => '/p' });
    return presenter;
  };
  const killed = open();
  await killed.onSelectNormative(['n']);
  killed.onChangeTitle('Leak');
  await expect.poll(() => [...kept.values()].join('')).toContain('Leak');
  const atKill = [...kept];
  killed.onClose();
  for (const [place, text] of atKill) kept.set(place, text);
  const [elsewhere, next] = [open('other'), open()];
  await expect.poll(() => next.title).toBe('Leak');
  expect(elsewhere.title).toBe('');
  await next.onCreateClick();
  expect(created).toMatchObject([{ title: 'Leak', docTitle: 'Screed' }]);
  // The phone may end the app at once.
  expect([...kept.values()].join('')).toBe('');
});
