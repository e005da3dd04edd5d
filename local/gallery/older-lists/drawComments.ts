/*
 * Shows up to five comments of one task, which is looked up by its code. The list is prepared and
 * shown first, and gets its task once the start contexts are ready and the query has answered.
 */
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Elements } from '~/page-framework/dom/dom';
import { TaskCommentsListClass } from '~/screens/tasks/comments/TaskCommentsListClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { t } from '../t';
import type { Say } from './OlderSamples';

const MOST_DISCUSSED = '1';

/** The older list of a task's comments, which no page of the app opens for a task. */
export async function drawComments(content: Elements, say: Say): Promise<void> {
  const list = new TaskCommentsListClass({
    max: 5,
    // The sample has no page to go to, so the click is only reported.
    onViewAllClick: () => say(t('Все комментарии', 'All comments')),
  });
  list.prepareContent(content);
  list.onShow();
  await awaitStartContexts();
  const withCode = new SpecificationBuilder().field('code').equals(MOST_DISCUSSED).asSpecification();
  const [task] = await DomainContextProvider.queryByType(ObjectType.TASK).getWhere(withCode);
  // Where no task has that code, the list stays on the page without a task.
  if (task) list.watchTask(task);
}
