import { refuseInDemo } from '~/kernel/ports/refuseInDemo';
import { dom, type Elements } from '../dom/dom';
import { Templater } from '../dom/Templater';

export const CODE_WRONG_TYPE = 'wrong type';
export const CODE_NO_SELECT = 'no select';

export interface UploadButtonOptions {
  /** A file is accepted if its media type contains one of these. All files are accepted when absent. */
  types?: readonly string[];
  /** The chooser's `accept`. Pictures when the option is absent, all files when it is empty or undefined. */
  acceptTypes?: string;
  /** Return false to keep the chooser closed. */
  onBeforeSelect?: () => unknown;
  onDone?: (file: File) => unknown;
  onFail?: (code: string) => unknown;
}

const PICTURES = 'image/*';
/**
 * The input must be cleared, or choosing the same file again raises no `change`. That has to wait until after the
 * event.
 */
const EMPTY_AFTER_MS = 100;
const NAMESPACE = '.upload-button';

/** Turns elements into buttons that open the file chooser. */
export function SimpleUploadButton(elements: Elements, options: UploadButtonOptions): void {
  elements.each((_, element) => {
    const target = dom(element);
    if (target.is('input')) return bindInput(target as JQuery<HTMLInputElement>, options);
    const { acceptTypes } = { acceptTypes: PICTURES, ...options };
    const markup = Templater.get('simple-upload-btn', { '{{acceptTypes}}': '' }) ?? '';
    const button = dom.parse(Templater.translate(markup)).appendTo(target.addClass('btn-link-upload'));
    const input = button.find('.input-file').addBack('.input-file') as JQuery<HTMLInputElement>;
    input.attr('aria-label', target.text().trim() || null);
    if (acceptTypes) input.attr('accept', acceptTypes);
    bindInput(input, options);
  });
}

function bindInput(
  input: JQuery<HTMLInputElement>,
  { types = [], onBeforeSelect, onDone, onFail }: UploadButtonOptions,
): void {
  const isTaken = ({ type }: File) =>
    !types.length || types.some((part) => type.toLowerCase().includes(part.toLowerCase()));
  let isBusy = false;

  input.off(NAMESPACE);
  input.on(`click${NAMESPACE}`, (event) => {
    if (onBeforeSelect?.() === false || refuseInDemo()) event.preventDefault();
  });
  input.on(`change${NAMESPACE}`, ({ currentTarget }) => {
    if (isBusy) return;
    isBusy = true;
    const files = [...(currentTarget.files ?? [])];
    for (const file of files) {
      if (isTaken(file)) onDone?.(file);
      else onFail?.(CODE_WRONG_TYPE);
    }
    if (!files.length) onFail?.(CODE_NO_SELECT);
    setTimeout(() => {
      input.val('');
      isBusy = false;
    }, EMPTY_AFTER_MS);
  });
}
