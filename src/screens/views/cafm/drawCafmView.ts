import type { Release } from '~/kernel/base/Release';
import { renderWithin } from '../display/renderWithin';
import { CafmView } from './CafmView';
import type { CafmViewPresenter } from './CafmViewPresenter';

export const drawCafmView = (container: HTMLElement, presenter: CafmViewPresenter): Release =>
  renderWithin(container, CafmView, presenter);
