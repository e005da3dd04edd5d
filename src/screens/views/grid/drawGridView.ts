import type { Release } from '~/kernel/base/Release';
import { renderWithin } from '../display/renderWithin';
import { GridView } from './GridView';
import type { GridViewPresenter } from './GridViewPresenter';

export const drawGridView = (container: HTMLElement, presenter: GridViewPresenter): Release =>
  renderWithin(container, GridView, presenter);
