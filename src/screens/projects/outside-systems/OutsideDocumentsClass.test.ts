import { expect, test } from 'vitest';
import { showMarkup } from '~/page-framework/dom/testMarkup.testing';
import { OutsideDocumentsClass } from './OutsideDocumentsClass';

test('the way back has another icon than the folders below it', async () => {
  const content = showMarkup(`<div kv-watch="repeat(items)"><b class="psd-item"
    kv-watch='html(escapedName); css(type, {"folder": "x-icon-folder", "project": "x-icon-assistant-photo"})'></b></div>`);
  const documents = new OutsideDocumentsClass();
  documents.prepareContent(content);
  const folder = { wayBack: 'Tower', read: async () => [{ id: 'a', name: 'Plans', open: { read: async () => [] } }] };
  documents.open({ id: 'vault', isOn: () => true, top: () => folder });
  const icons = () => [...content.find('.psd-item')].map((row) => [row.textContent, row.classList[1]]);
  await expect.poll(icons).toEqual([
    ['../Tower', 'x-icon-assistant-photo'],
    ['Plans', 'x-icon-folder'],
  ]);
});
