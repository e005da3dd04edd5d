import { expect, test } from 'vitest';
import { readUserList } from './readUserList.ts';

const bytes = (text: string) => new TextEncoder().encode(text);
const anna = { email: 'anna@site.example', name: 'Орлова, "Анна"' };
const ivan = { email: 'ivan@site.example', name: 'Ivan' };

test.each([
  ['quotes and commas', bytes('anna@site.example,"Орлова, ""Анна"""\r\nivan@site.example,Ivan\r\n'), [anna, ivan]],
  ['headings, and the name first', bytes('Имя;Почта\nОрлова, "Анна";anna@site.example\n\n'), [anna]],
  ['a line break within a name', bytes('"anna@site.example"\t"A\nB"'), [{ ...anna, name: 'A\nB' }]],
  ['the line ends of a Mac', bytes('anna@site.example\tОрлова, "Анна"\rivan@site.example\tIvan'), [anna, ivan]],
  ['an address alone', bytes('ivan@site.example'), [{ ...ivan, name: undefined }]],
  [
    'the encoding of a Russian Windows',
    Uint8Array.from([...bytes('a@b.example;'), 0xc0, 0xed, 0xed, 0xe0]),
    [{ email: 'a@b.example', name: 'Анна' }],
  ],
])('reads %s', (_, content, users) => {
  expect(readUserList(content)).toEqual(users);
});

test.each([
  ['a spreadsheet', bytes('PK\u0003\u0004\u0014\0\u0006\0a@b,c\n'), 'no text'],
  ['a list without addresses', bytes('Имя\n'), 'No e-mail addresses'],
  ['a line without an address', bytes('Почта\na@b.example\nAnna\n'), 'line 3'],
])('refuses %s', (_, content, message) => {
  expect(() => readUserList(content)).toThrow(message);
});
