import { makeDiv } from '../engine/makeDiv';
import type { Point } from '../parts/FigureData';
import './textInput.css';

/** Aligns the typed text with the baseline of the finished text. */
const BASELINE_PX = 3;

/** The field in which a text is typed at its place on the sheet. */
export class TextInput {
  readonly input = document.createElement('input');
  private readonly block = makeDiv('fenpoint-text-anno-helper', this.input);
  private open: { listeners: AbortController; done: (text: string) => void } | undefined;

  constructor(maxLength: number) {
    // The second class makes the engine ignore presses on the input, so that they move the caret.
    this.input.className = 'fenpoint-text-anno-helper-input do-not-process-canvas-click';
    Object.assign(this.input, { type: 'text', maxLength });
  }

  /** Calls `done` once with the text: on Enter or Escape, on blur, or on `finish`. */
  ask(parent: HTMLElement, { x, y }: Point, color: string, done: (text: string) => void): void {
    const { input, block } = this;
    this.open = { listeners: new AbortController(), done };
    const { signal } = this.open.listeners;
    input.value = '';
    input.style.color = color;
    parent.append(block);
    block.style.top = `${y - block.offsetHeight + BASELINE_PX}px`;
    block.style.left = `${x}px`;
    // If the field reached beyond the view, the view would scroll.
    block.style.maxWidth = `calc(100% - ${x}px)`;
    input.focus({ preventScroll: true });
    input.addEventListener('blur', () => this.finish(), { signal });
    input.addEventListener('keydown', (event) => this.onKey(event), { signal });
  }

  finish(): void {
    const { open } = this;
    if (!open) return;
    this.open = undefined;
    open.listeners.abort();
    this.block.remove();
    open.done(this.input.value);
  }

  private onKey(event: KeyboardEvent): void {
    if (event.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return;
    // Escape would also close the dialog around the drawing, and its unsaved changes would be lost.
    event.stopPropagation();
    this.finish();
  }
}
