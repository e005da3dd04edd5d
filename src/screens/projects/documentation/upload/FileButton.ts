import type { Elements } from '~/page-framework/dom/dom';
import { hasFiles, isFileField } from '~/page-framework/dom/refuseStrayFiles';

/** The rows of other places. A file that is dropped on one would go to the place that is open, and be missed there. */
const OTHER_PLACES = '.work-row, .psd-item[data-type=folder]';

/** Receives the files that are chosen in a button's file input, or dropped anywhere on the button's page. */
export class FileButton {
  private readonly listeners = new AbortController();
  private readonly input: HTMLInputElement | undefined;
  private isEnabled = true;

  constructor(
    private readonly button: Elements,
    onFiles: (event: Event, files: File[]) => void,
  ) {
    const options = { signal: this.listeners.signal };
    const input = button.find('input[type=file]').addBack('input')[0] as HTMLInputElement | undefined;
    const zone = button.closest('.kv-page')[0] ?? button[0];
    this.input = input;
    /** The page may have other buttons for files. */
    const isForPage = (event: DragEvent) => hasFiles(event) && (event.target === input || !isFileField(event.target));

    input?.addEventListener(
      'change',
      (event) => {
        const files = [...(input.files ?? [])];
        // Otherwise choosing the same file again would raise no "change" event.
        input.value = '';
        if (this.takesFiles()) onFiles(event, files);
      },
      options,
    );
    zone?.addEventListener(
      'dragover',
      (event) => {
        if (!isForPage(event) || !this.takesFiles() || (event.target as Element).closest(OTHER_PLACES)) return;
        event.preventDefault();
        event.dataTransfer!.dropEffect = 'copy';
      },
      options,
    );
    zone?.addEventListener(
      'drop',
      (event) => {
        if (!isForPage(event)) return;
        event.preventDefault();
        if (this.takesFiles()) onFiles(event, [...event.dataTransfer!.files]);
      },
      options,
    );
  }

  setEnabled(isEnabled: boolean): void {
    this.isEnabled = isEnabled;
    if (this.input) this.input.disabled = !isEnabled;
    this.button.toggleClass('disabled', !isEnabled);
  }

  destroy(): void {
    this.listeners.abort();
  }

  /** Takes no files below the banner that says that the project or folder was removed. */
  private takesFiles(): boolean {
    return this.isEnabled && !this.button.closest('.show-item-removed').length;
  }
}
