import type { Release } from '~/kernel/base/Release';
import { renderWithin } from '../display/renderWithin';
import { TreeView } from './TreeView';
import type { TreeViewPresenter } from './TreeViewPresenter';

export const drawTreeView = (container: HTMLElement, presenter: TreeViewPresenter): Release =>
  renderWithin(container, TreeView, presenter);
