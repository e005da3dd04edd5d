import type { Release } from '~/kernel/base/Release';
import { PerSession } from '~/components/root/PerSession';
import { renderRoot } from '~/components/root/renderRoot';
import type { TaskListViewModel } from './TaskListViewModel';
import { TaskListScreen } from './TaskListScreen';
import './task-list.css';

/** An element that names a template in `data-row` has the tasks drawn with it. */
export const drawTaskList = (element: HTMLElement, viewModel: TaskListViewModel): Release =>
  renderRoot(
    element,
    <PerSession>
      <TaskListScreen viewModel={viewModel} rowTemplate={element.dataset.row} />
    </PerSession>,
  );
