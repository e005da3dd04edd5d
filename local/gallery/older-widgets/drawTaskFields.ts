/*
 * Connects the contract and job type buttons to popups that lie over a task's page, and draws the
 * path of that task. One task is looked up by its code first, and everything else depends on it. A
 * popup's answer is reported through `say`, and then the gallery section is opened again. The
 * chosen contract and the answer count live at module level, so they carry over from one drawing
 * of the sample to the next.
 */
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Task } from '~/entities/task/Task';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { TaskPathFieldClass } from '~/screens/tasks/task-path/TaskPathFieldClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { samplePageId } from '~/vocabulary/samplePageId.testing';
import type { Say } from '../older-lists/OlderSamples';
import { t } from '../t';

const ON_A_DEEP_PLAN = '1';

/** Outlives the sample, which ends when the task page opens. */
let contractId: string | undefined;
/**
 * Numbers the answers, so that two equal ones in a row can still be told apart.
 */
let answers = 0;

async function readTask(): Promise<Task | undefined> {
  await awaitStartContexts();
  const withCode = new SpecificationBuilder().field('code').equals(ON_A_DEEP_PLAN).asSpecification();
  const [task] = await DomainContextProvider.queryByType(ObjectType.TASK).getWhere(withCode);
  return task;
}

/** The popups open only over the page of a task. */
async function openTaskPage({ id }: Task): Promise<void> {
  Navigation.switchPage('edit-task', { 'task-id': id });
  // Looks once per animation frame until the dialog is in the document, since the popup may be
  // shown only after that.
  while (!document.querySelector('.MuiDialog-root')) await new Promise(requestAnimationFrame);
}

/** What the pages of a task ask for, and its path. No page of the app opens them. */
export async function drawTaskFields(content: Elements, say: Say): Promise<void> {
  const answer = (isChosen: boolean, text = '') => {
    say(`${++answers}. ${isChosen ? t('Выбрано', 'Chosen') : t('Закрыто', 'Closed')}: ${text}`);
    // The timeout lets the popup's callback return before the page under it is switched.
    setTimeout(() => Navigation.switchPage(samplePageId('gallery'), { section: 'older-widgets' }));
  };
  const task = await readTask();
  // With no such task the buttons stay unbound and no path is drawn.
  if (!task) return;
  onTap(content, 'sample-contract', () => {
    void openTaskPage(task).then(() =>
      PageInstanceStorage.requirePage('task-contract-popup').show((isChosen, place) => {
        // Closing the popup without a choice keeps the contract chosen earlier.
        if (isChosen) contractId = place?.id;
        answer(isChosen, place?.number || place?.name);
      }),
    );
  });
  onTap(content, 'sample-job-type', () => {
    const popup = PageInstanceStorage.requirePage('task-job-type-popup');
    // `contractId` is read when the popup is shown, so a contract chosen after this sample was
    // drawn counts too.
    const ask = () => popup.show((isChosen, jobType) => answer(isChosen, jobType?.name), { contractId });
    // Without a contract it says so, and does not open.
    if (contractId) void openTaskPage(task).then(ask);
    else ask();
  });
  const path = new TaskPathFieldClass();
  path.prepareContent(content);
  path.updatePath(task);
}
