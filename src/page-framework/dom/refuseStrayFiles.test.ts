import { expect, test } from 'vitest';
import { refuseStrayFiles } from './refuseStrayFiles';

test('a dragged file is refused beside a field for files, but not over it', () => {
  refuseStrayFiles();
  const dragOver = (markup: string) => {
    document.body.innerHTML = markup;
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File([''], 'crack.png'));
    const event = new DragEvent('dragover', { dataTransfer, bubbles: true, cancelable: true });
    return document.body.firstElementChild!.dispatchEvent(event);
  };
  expect([dragOver('<input type="text">'), dragOver('<input type="file">')]).toEqual([false, true]);
});
