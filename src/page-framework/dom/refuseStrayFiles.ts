/**
 * Shows that files can't be dropped here. What takes them sets its own `dropEffect` after this. Without it, the pointer promises a copy anywhere,
 * and a photo that is dropped beside its field is ignored, or opened in a tab.
 */
export function refuseStrayFiles(): void {
  addEventListener(
    'dragover',
    (event) => {
      if (!event.dataTransfer?.types.includes('Files')) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = 'none';
    },
    true,
  );
}
