import type { Release } from '~/kernel/base/Release';
import { renderRoot } from '~/components/root/renderRoot';
import type { TaskListViewModel } from './TaskListViewModel';
import { TaskListScreen } from './TaskListScreen';
import './task-list.css';

export const drawTaskList = (element: HTMLElement, viewModel: TaskListViewModel): Release =>
  renderRoot(element, <TaskListScreen viewModel={viewModel} />);
