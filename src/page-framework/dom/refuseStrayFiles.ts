/**
 * Shows that files can't be dropped here. What takes them sets its own `dropEffect` after this. Without it, the pointer promises a copy anywhere,
 * and a photo that is dropped beside its field is ignored, or opened in a tab.
 */
export function refuseStrayFiles(): void {
  addEventListener(
    'dragover',
    (event) => {
      // Many buttons are an invisible field for files, which takes them by itself.
      const isField = event.target instanceof HTMLInputElement && event.target.type === 'file';
      if (isField || !event.dataTransfer?.types.includes('Files')) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = 'none';
    },
    true,
  );
}
