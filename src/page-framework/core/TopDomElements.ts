import $ from 'jquery';

/** The document that the older pages run in. */
export const TopDomElements = {
  getBody: () => $(document.body),
  getWindow: () => $(window),
  getDocument: () => $(document),
  addClassToBody: (name: string): void => void $(document.body).addClass(name),
  removeClassFromBody: (name: string): void => void $(document.body).removeClass(name),
};
