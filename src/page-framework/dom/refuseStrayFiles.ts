export const hasFiles = ({ dataTransfer }: DragEvent): boolean => Boolean(dataTransfer?.types.includes('Files'));

/** Many buttons are an invisible field for files, which takes by itself what is dropped on it. */
export const isFileField = (target: EventTarget | null): boolean =>
  target instanceof HTMLInputElement && target.type === 'file';

/**
 * Lets files be dropped only where something takes them, which sets its own `dropEffect` after this. Elsewhere, some
 * browsers would open the file in place of the app.
 */
export function refuseStrayFiles(): void {
  addEventListener(
    'dragover',
    (event) => {
      if (!hasFiles(event) || isFileField(event.target)) return;
      event.preventDefault();
      event.dataTransfer!.dropEffect = 'none';
    },
    true,
  );
}
