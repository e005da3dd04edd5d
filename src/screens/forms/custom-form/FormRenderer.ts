// Not the package's own entry: it also loads a validator that only its tests use, and that is not installed.
import LibraryForm from '@rjsf/core/lib/components/Form.js';

/** The argument of that name. */
const SHOULD_SANITIZE = 6;

export class FormRenderer extends LibraryForm {
  /** People press Enter after a number, and the browser would submit the form half filled in. */
  override componentDidMount(): void {
    const form = this.formElement.current as HTMLFormElement;
    form.addEventListener('keydown', (event) => {
      if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.preventDefault();
    });
  }

  /**
   * Whenever a rule of a form shows, hides or asks for another field, the library's own form "sanitizes" the data: it
   * removes the hidden answers, and all photos, people and links with them.
   */
  override getStateFromProps(...args: Parameters<LibraryForm['getStateFromProps']>) {
    args[SHOULD_SANITIZE] = false;
    return super.getStateFromProps(...args);
  }
}
