import type { Release } from '~/kernel/base/Release';
import { renderWithin } from '../display/renderWithin';
import { ListView } from './ListView';
import type { ListViewPresenter } from './ListViewPresenter';

export const drawListView = (container: HTMLElement, presenter: ListViewPresenter): Release =>
  renderWithin(container, ListView, presenter);
