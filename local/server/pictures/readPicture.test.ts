import { expect, test } from 'vitest';
import { readPicture } from './readPicture.ts';
import { readPng } from './readPng.ts';

/** 40 × 24 pixels, red at the left and blue at the right. */
const JPEGS = {
  'with colors at half the size':
    '/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdBRkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT0//wAARCAAYACgDASIAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAX/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QAFwEAAwEAAAAAAAAAAAAAAAAAAAYHBf/EABQRAQAAAAAAAAAAAAAAAAAAAAD/2gAMAwEAAhEDEQA/AIwDNOySApBAAAFYBNz+kgKQQAAB/9k=',
  'that gets sharper while it loads':
    '/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdBRkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT0//wgARCAAYACgDASEAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAT/xAAXAQEBAQEAAAAAAAAAAAAAAAAGAAQF/9oADAMBAAIQAxAAAAGJm7chIfKrG0EhIfKrG0EhIfK//8QAFBABAAAAAAAAAAAAAAAAAAAAMP/aAAgBAQABBQJ//8QAFBEBAAAAAAAAAAAAAAAAAAAAMP/aAAgBAwEBPwEf/8QAFBEBAAAAAAAAAAAAAAAAAAAAMP/aAAgBAgEBPwEf/8QAFBABAAAAAAAAAAAAAAAAAAAAMP/aAAgBAQAGPwJ//8QAFBABAAAAAAAAAAAAAAAAAAAAMP/aAAgBAQABPyF//9oADAMBAAIAAwAAABDN3N3N3//EABQRAQAAAAAAAAAAAAAAAAAAADD/2gAIAQMBAT8QH//EABQRAQAAAAAAAAAAAAAAAAAAADD/2gAIAQIBAT8QH//EABQQAQAAAAAAAAAAAAAAAAAAADD/2gAIAQEAAT8Qf//Z',
  'with restarts':
    '/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdBRkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT0//wAARCAAYACgDAREAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAABgX/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QAFgEBAQEAAAAAAAAAAAAAAAAABgQF/8QAFBEBAAAAAAAAAAAAAAAAAAAAAP/dAAQAAf/aAAwDAQACEQMRAD8AjM02f//QjM02f//RIGyZ/9IgbJn/0yBsmf/UjM02f//VjM02f//WIGyZ/9cgbJn/0CBsmf/RjM02f//SjM02f//TIGyZ/9QgbJn/1SBsmf/Z',
};
/** 9 × 17 pixels, each with another way to store the difference to the neighbours. */
const PNGS = [
  'iVBORw0KGgoAAAANSUhEUgAAAAkAAAARCAIAAACAdhGxAAAA9ElEQVR4AQXBoY0QQBBA0T9ZzKjBjPjZhGQTklUjzp/Ao7BoDB3cVYBF0QECTwdQwXVwHVAC7wUgS1JKWrYcuTJBhSxJKWnZcuTKBO/eyJKUkpYtR65MMClLUkpathy5MsHjW1mSUtKy5ciVCT4qS1JKWrYcuTLB5/eyJKWkZcuRKxN8fZAlKSUtW45cmeDpgyxJKWnZcuTKBN8+yZKUkpYtR65M8OOLLEkpadly5MoEP59lSUpJy5YjVyb4/V2WpJS0bDlyZYI/v2RJSknLliNXJnj5K0tSSlq2HLkyweurLEkpadly5MoE/5AlKSUtW45cmf/mCSbqPj3zFAAAAABJRU5ErkJggg==',
  'iVBORw0KGgoAAAANSUhEUgAAAAkAAAARCAIAAACAdhGxAAAA60lEQVR4AQXB0YlYIQAAwVURkRdZREREHrYQro1r4z7TQqoIpI20kM+UlZkIbNIH3z45X3z/yedvfvzh1z/+RgwYMGDAgAEDBgwREyZMmDBhwoQJU8SMGTNmzJgxY8YcsWDBggULFixYsESsWLFixYoVK1asER988MEHH3zwwQefiA0bNmzYsGHDhi2iKIqiKIqiETt27NixY8eOHXvEgQMHDhw4cODAEXHixIkTJ06cOHFGXLhw4cKFCxcuXBE3bty4cePGjRt3xIMHDx48ePDgwRPxxRdffPHFF1988Y148eLFixcvXrx4/wNHqRd77tIsFAAAAABJRU5ErkJggg==',
  'iVBORw0KGgoAAAANSUhEUgAAAAkAAAARCAIAAACAdhGxAAABKElEQVR4AQXBuW4TYRhA0Q/+JL72zJ3x7IuXLAaLhgIQXSQapBQpoUBIFCAaOlJBB48AEhJleFTOSRExRTpG9jy6V3G4jRfv4uZzfLiLbynKB/JQTgXJpJBKWhlSDCeS5EyWkksptXQyptgv5EQWshJlLY30MqU45nIqSCaFVNLKIHOKp5WcyVJyKaWWTkbZpHg5ykJWoqylkV4m2aa4Phckk0IqaWWQWXYpXj+RpeRSSi2djLKRfYrbZ7ISZS2N9DLJVu5TvLmWTAqppJVBZtnJvxTvbySXUmrpZJSN7OUyxae3oqylkV4m2cq9XKX48lEKqaSVQWbZyYUcUtx9lVJq6WSUjezlUh6l+P5D1tJIL5Ns5Vyu5HGKn7/kt/yRvzLLTi7kIMf/R6kjWHlUlGMAAAAASUVORK5CYII=',
  'iVBORw0KGgoAAAANSUhEUgAAAAkAAAARCAIAAACAdhGxAAAAvUlEQVR4AQXBQWqAMBAAwAmbIIvIIhIkiEhPPfX/3+tMxxJLLrXM5Vl+lt/lr6tGo9FoNBqN1lUQBEEQBEF0NQgGg8FgMBhdbQQbGxsbGxtbV0mQJEmSJNnVTpDs7Ozs7OxdHQTJwcHBwcHRVREkRVEURXV1EiTFycnJydnVRZAUFxcXF1dXkyApJpPJ5K+rmyApJjc3N3dXiyApJovFL6urhyApJg8/PDxdvQRJMXl5eXm7+giS4uPh4+P7B2HyCjOspSDoAAAAAElFTkSuQmCC',
];

const decode = (text: string) => Buffer.from(text, 'base64');

/** As a phone writes it that was held upright: the picture has to be turned to the left. */
function lay(jpeg: Buffer): Buffer {
  const note = 'ffe1 0022 457869660000 4d4d002a00000008 0001 0112 0003 00000001 00080000 00000000';
  return Buffer.concat([jpeg.subarray(0, 2), Buffer.from(note.replaceAll(' ', ''), 'hex'), jpeg.subarray(2)]);
}

async function read(data: Buffer) {
  const { width, height, small } = (await readPicture({ content: new Uint8Array(data), type: '' }))!;
  const { pixels } = readPng(Buffer.from(small.content))!;
  return { size: [width, height], corner: [...pixels.subarray(0, 3)] };
}

const near = (...color: number[]) => color.map((part) => expect.closeTo(part, -1.2) as number);

test.each(Object.entries(JPEGS))('reads a JPEG %s, also a lying one', async (_, text) => {
  expect(await read(decode(text))).toEqual({ size: [40, 24], corner: near(220, 30, 30) });
  expect(await read(lay(decode(text)))).toEqual({ size: [24, 40], corner: near(30, 30, 220) });
});

test.each(PNGS)('reads a PNG: %#', (text) => {
  const { fullWidth, fullHeight, pixels } = readPng(decode(text))!;
  expect([fullWidth, fullHeight, ...pixels.subarray(-3)]).toEqual([9, 17, 200, 240, 192]);
});

const JPEG = decode(JPEGS['with restarts']);

test.each([
  ['half a JPEG', JPEG.subarray(0, 200)],
  [
    'a JPEG whose colors have no blocks',
    Buffer.from(JPEG.toString('hex').replace('011100021101031101', '010000020000030000'), 'hex'),
  ],
  ['a JPEG without a size', Buffer.from('ffd8ffda000600003f00', 'hex')],
  ['half a PNG', decode(PNGS[0]!).subarray(0, 90)],
  ['a document', Buffer.from('%PDF')],
  ['an empty file', Buffer.from('')],
])('takes %s for no picture', async (_, data) => {
  expect(await readPicture({ content: new Uint8Array(data), type: 'image/jpeg' })).toBeUndefined();
});
