/*
 * Lists tasks of one state, narrowed by a text and by the author's organisation, and lets each be
 * changed in place. The three choices are state of the section and go to useTasks, which reads the
 * matching tasks. Rows send their changes to the task controller and do not touch the list
 * themselves; the hook reads it again when task events arrive.
 */
import { type ChangeEvent, type FormEvent, useState } from 'react';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { showFailure } from '~/server/rest/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { makeTaskClone } from '~/entities/task/makeTaskClone';
import type { Task } from '~/entities/task/Task';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { t } from '../t';
import { useTasks } from './useTasks';
import '../gallery.css';
import './tasks.css';

/**
 * Typed as a Record over TaskState, so a new state does not compile until it has its words here.
 * The buttons and the selects both take their labels from it.
 */
const STATES: Readonly<Record<TaskState, [russian: string, english: string]>> = {
  opened: ['Открыто', 'Opened'],
  completed: ['Устранено', 'Completed'],
  verified: ['Проверено', 'Verified'],
};

/**
 * Looked up at each use and not once on import, when the domain contexts may not have started yet.
 */
const controller = () => DomainContextProvider.controllerByType(ObjectType.TASK);

/**
 * Takes an action that has already begun and shows its failure. The promise returned here does not
 * reject for a failed action, which is why callers may drop it with void.
 */
async function run(action: Promise<unknown>): Promise<void> {
  try {
    await action;
  } catch (failure) {
    showFailure(failure);
  }
}

/** Finds tasks in all projects and changes them. */
export function TasksSection() {
  const [state, setState] = useState<TaskState>(TaskState.OPENED);
  const [search, setSearch] = useState('');
  const [authorOrganization, setAuthorOrganization] = useState('');
  // The hook follows the three values, not the object, so building a new object at each render
  // does not cause a new read.
  const listed = useTasks({ state, search, authorOrganization });

  return (
    <div className="gallery tasks">
      <header>
        <h1 className="title">{t('Замечания', 'Issues')}</h1>
        <div role="group" aria-label={t('Состояние', 'State')}>
          {Object.values(TaskState).map((each) => (
            <button key={each} aria-pressed={each === state} onClick={() => setState(each)}>
              {t(...STATES[each])}
            </button>
          ))}
        </div>
      </header>
      <div className="choice">
        <input
          type="search"
          aria-label={t('Поиск', 'Search')}
          placeholder={t('Название или номер', 'Title or number')}
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        <select
          aria-label={t('Организация автора', "Author's organisation")}
          value={authorOrganization}
          onChange={(event) => setAuthorOrganization(event.target.value)}
        >
          <option value="">{t('Все авторы', 'All authors')}</option>
          {listed?.authorOrganizations.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </select>
      </div>
      <section aria-label={t('Замечания', 'Issues')} aria-busy={!listed}>
        <ul>
          {listed?.tasks.map((task) => (
            <Row key={`${task.id} ${task.title}`} task={task} />
          ))}
        </ul>
        {listed && !listed.tasks.length && <p>{t('Таких замечаний нет.', 'There are no such issues.')}</p>}
      </section>
    </div>
  );
}

/** Made anew when the title has changed: what the server says replaces what was typed. */
function Row({ task }: { task: Task }) {
  // The key of a row holds the task's id and title, so a title saved as "Door" instead of "Dor"
  // mounts a new row, and the state below starts from the new text. With the id alone as the key,
  // the field would keep what was typed earlier.
  const saved = task.title ?? '';
  const [title, setTitle] = useState(saved);
  const due = TimeProcessor.format(task.dueDate, 'dd.mm.yyyy');
  // Place and due date may be missing; the filter in the markup drops them, so no stray separators
  // are left.
  const facts = [`№ ${task.code}`, task.location, due && `${t('до', 'due')} ${due}`];

  const save = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    void run(controller().updateTask(task.id, { title }));
  };
  // The select shows task.state, not the choice just made, so it returns to the old state until
  // the changed task has been read. A failed update thus needs no undoing here.
  const setState = ({ target }: ChangeEvent<HTMLSelectElement>) =>
    void run(controller().updateTask(task.id, { state: target.value }));
  // The controller wants the project itself, not its id, so it is fetched first. Both steps run
  // inside one promise, and run shows a failure of either.
  const unpin = async () => {
    const project = await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(task.projectId);
    await controller().removeTaskFromSheet(task, project);
  };
  const attach = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const files = DomainContextProvider.controllerByType(ObjectType.ATTACHMENT);
    // A null file list becomes an empty one. Several files go up in a single call, as the input
    // allows many.
    files.createNewAttachments(
      task,
      [...(target.files ?? [])].map((file) => files.createUploadObjectFromFile(file)),
    );
  };

  // The save button appears once the text differs from the saved title. Having no type it is a
  // submit button, so clicking it takes the same path as pressing Enter in the field.
  return (
    <li aria-label={saved}>
      <form onSubmit={save}>
        <input aria-label={t('Название', 'Title')} value={title} onChange={(event) => setTitle(event.target.value)} />
        {title !== saved && <button className="primary">{t('Сохранить', 'Save')}</button>}
      </form>
      <small>{facts.filter(Boolean).join(' · ')}</small>
      <div className="actions">
        <select aria-label={t('Состояние', 'State')} value={task.state} onChange={setState}>
          {Object.values(TaskState).map((each) => (
            <option key={each} value={each}>
              {t(...STATES[each])}
            </option>
          ))}
        </select>
        {task.sheetId && <button onClick={() => void run(unpin())}>{t('Снять с плана', 'Take off the plan')}</button>}
        <button onClick={() => void run(controller().createTask(makeTaskClone(task)))}>
          {t('Копировать', 'Clone')}
        </button>
        <label className="file">
          {t('Файл', 'File')}
          <input type="file" multiple onChange={attach} />
        </label>
        <button onClick={() => void controller().archiveTasks([task.id])}>{t('В архив', 'Archive')}</button>
      </div>
    </li>
  );
}
