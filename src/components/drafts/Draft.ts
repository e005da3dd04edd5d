import { action, makeObservable, observable } from 'mobx';

/** What the user has typed in one place and not sent. It outlives the screen. */
export class Draft {
  text = '';

  constructor() {
    makeObservable(this, { text: observable, change: action, takeBack: action });
  }

  /** All that the server may not have. */
  get unsentText(): string {
    return this.text;
  }

  get hasUnsent(): boolean {
    return Boolean(this.unsentText.trim());
  }

  change(text: string): void {
    this.text = text;
  }

  /** Texts that could not be sent return in front of what has been typed meanwhile. */
  takeBack(...texts: readonly string[]): void {
    this.text = [...texts, this.text].filter(Boolean).join('\n');
  }
}
