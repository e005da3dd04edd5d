/*
 * Shows a short list of tasks with a link to the rest. The words are added first, under the same
 * name that the list is given, and the hooks are set before the list asks for its items.
 */
import { addSections } from '~/i18n/addSections';
import type { Words } from '~/i18n/Words';
import type { Task } from '~/entities/task/Task';
import type { Elements } from '~/page-framework/dom/dom';
import { IncompleteListClass } from '~/page-framework/lists/IncompleteListClass';
import { t } from '../t';
import type { Say } from './OlderSamples';
import { readTasks } from './readTasks';
import { type TaskRow, toRow } from './toRow';

const words: Words = {
  'sample-few': {
    seeAllSub: ['Еще %d ', 'See more %d '],
    numbers: { nom: ['замечание', 'issue'], gen: ['замечания', 'issues'], plu: ['замечаний', 'issues'] },
  },
};

/** The first rows of a list, and how many more there are. */
export function drawFew(content: Elements, say: Say): void {
  addSections(words);
  const list = new IncompleteListClass<Task, TaskRow>({
    name: 'sample-few',
    max: 5,
    // Reads 27 tasks for a list of at most 5, so up to 22 are left over.
    getItems: (callback) => void readTasks(27).then(callback),
  });
  list.createScopeItem = toRow;
  list.onViewAllClick = () => say(t('Все замечания', 'All issues'));
  list.prepareContent(content);
  list.onShow();
  list.updateList();
}
