import { expect, test } from 'vitest';
import { stemEnglish } from './stemEnglish';

test.each([
  ['plurals', 'caresses ponies ties caress cats sses ies', 'caress poni ti caress cat sse ie'],
  ['past and -ing', 'agreed plastered bled motoring sing feed', 'agre plaster bled motor sing feed'],
  ['what is left of them is mended', 'troubled sized hopping falling fizzed filing', 'troubl size hop fall fizz file'],
  ['y', 'happy sky yes daily', 'happi sky ye daili'],
  ['suffixes', 'relational conditional digitizer feasibly operator', 'relat condit digit feasibl oper'],
  ['more suffixes', 'feudalism hopefulness formality methodology', 'feudal hope formal methodolog'],
  ['last suffixes', 'electrical adjustment replacement adoption effective', 'electr adjust replac adopt effect'],
  ['e and ll', 'probate rate cease controlling roll', 'probat rate ceas control roll'],
  ['words of two letters', 'is as', 'is as'],
  ['capitals', 'Running running RUNNING', 'Run run RUNNING'],
])('%s: %s', (_, words, stems) => {
  expect(words.split(' ').map(stemEnglish).join(' ')).toBe(stems);
});
