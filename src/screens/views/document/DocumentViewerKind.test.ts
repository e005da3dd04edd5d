import { expect, test } from 'vitest';
import { getDocumentViewerKind } from './DocumentViewerKind';

test('the viewer follows from the extension of the address', () => {
  const kinds = ['/a/Photo.JPG', '/a.b/Plan%201.PDF', 'https://files.test/House.Ifc', '/a.pdf?v=2', '/a/pdf', '/a.dwg'];
  expect(kinds.map(getDocumentViewerKind)).toEqual(['image', 'document', 'model', undefined, undefined, undefined]);
  expect(getDocumentViewerKind('javascript:alert(1)//a.pdf')).toBeUndefined();
});
