import { expect, test } from 'vitest';
import { serializeData } from './serializeData';

test('fields are read by name, the first of each name', () => {
  const form = document.createElement('form');
  form.innerHTML = `
    <input type="checkbox" name="urgent" checked><input type="checkbox" name="urgent">
    <input type="radio" name="state" value="opened"><input type="radio" name="state" value="verified" checked>
    <input value="without a name"><input data-name="owner" value="null">
    <select name="own"><option>true</option></select><textarea name="text">false </textarea>`;
  expect(serializeData(form)).toEqual({ urgent: true, state: 'verified', owner: null, own: true, text: 'false ' });
});
