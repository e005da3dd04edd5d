import $ from 'jquery';

/** The document that the older pages run in. */
export const TopDomElements = {
  getBody: () => $(document.body),
  getWindow: () => $(window),
  getDocument: () => $(document),
  addClassToBody(name: string): void {
    document.body.classList.add(...name.split(' '));
  },
  removeClassFromBody(name: string): void {
    document.body.classList.remove(...name.split(' '));
  },
};
