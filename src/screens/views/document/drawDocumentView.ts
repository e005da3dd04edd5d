import type { Release } from '~/kernel/base/Release';
import { renderWithin } from '../display/renderWithin';
import { DocumentView } from './DocumentView';
import type { DocumentViewPresenter } from './DocumentViewPresenter';

export const drawDocumentView = (container: HTMLElement, presenter: DocumentViewPresenter): Release =>
  renderWithin(container, DocumentView, presenter);
