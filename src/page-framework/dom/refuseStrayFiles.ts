export const hasFiles = ({ dataTransfer }: DragEvent): boolean => Boolean(dataTransfer?.types.includes('Files'));

/** Many buttons are an invisible field for files, which takes by itself what is dropped on it. */
export const isFileField = (target: EventTarget | null): boolean =>
  target instanceof HTMLInputElement && target.type === 'file';

/**
 * Shows that files can't be dropped here. What takes them sets its own `dropEffect` after this. Without it, the pointer promises a copy anywhere,
 * and a photo that is dropped beside its field is ignored, or opened in a tab.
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
