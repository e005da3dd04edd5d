import { dom, type Elements } from '../dom/dom';

const FIELD = '.material-input-field';

const mark = (field: HTMLElement) =>
  dom(field)
    .parent()
    .toggleClass('empty', !(field as HTMLInputElement).value);

/** Sets the class `empty` on the container of an empty field, so that the CSS can float the label. */
export const MaterialInput = {
  install(): void {
    dom(document).on('focusin focusout', FIELD, ({ target }) => void mark(target as HTMLElement));
  },

  processFields(container: Elements): void {
    container.find(FIELD).each((_, field) => void mark(field));
  },
};
