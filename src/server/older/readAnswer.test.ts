import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { translate } from '~/i18n/translate';
import { readAnswer } from './readAnswer';

beforeAll(() => {
  vi.spyOn(translate, 'getTranslate').mockImplementation((key) => key);
  vi.spyOn(translate, 'getCurrLang').mockReturnValue('en');
});
afterAll(() => void vi.restoreAllMocks());

const UNREADABLE = 'system.errorHttpParse';
const json = JSON.stringify;
const success = (response: unknown, message: string, code: unknown = 0) => ({ error: false, code, message, response });
const failure = (code: unknown, message: string, response: unknown) => ({ error: true, code, message, response });

test.each<[string, unknown, object]>([
  ['an envelope', json({ code: 0, message: 'OK', time: 7, response: [1] }), { ...success([1], 'OK'), time: 7 }],
  ['a code as text', json({ code: '0', message: 'OK', response: 1 }), success(1, 'OK', '0')],
  ['a success without response', json({ code: 0, message: 'OK' }), success(null, 'OK')],
  ['a parsed envelope', { code: 0, message: 'OK', response: [1] }, success([1], 'OK')],
  ['a parsed object without envelope', { results: [] }, success({ results: [] }, 'OK')],
  [
    'a refusal with a known code',
    json({ code: 154, message: 'No!', time: 7 }),
    { ...failure(154, 'Project not found', { code: 154, message: 'No!', time: 7 }), time: 7 },
  ],
  ['a refusal with an unknown code', json({ code: 999 }), failure(999, UNREADABLE, { code: 999 })],
  ['no count of attempts', json({ code: 101 }), failure(101, 'Wrong user credentials. ', { code: 101 })],
  ['an envelope without code', json({ response: 1 }), failure(undefined, UNREADABLE, { response: 1 })],
  ['JSON that is no object', '5', failure(undefined, UNREADABLE, 5)],
  ['null', 'null', failure(1001, UNREADABLE, null)],
  ['a web page', '<html>', failure(1000, UNREADABLE, '<html>')],
  ['nothing', '', failure(1000, UNREADABLE, null)],
])('accepted: %s', (_, body, expected) => {
  const responseText = typeof body === 'string' ? body : json(body);
  expect(readAnswer(body, { status: 200, statusText: 'OK', responseText })).toMatchObject(expected);
});

test.each<[string, number, string, string, object]>([
  [
    'a known code',
    500,
    '',
    json({ code: 105, message: 'x' }),
    failure(105, 'Server error', { code: 105, message: 'x' }),
  ],
  ['a message', 404, 'Not Found', json({ message: 'Gone' }), failure(null, 'Gone (404)', { message: 'Gone' })],
  ['no message', 404, 'Not Found', json({ path: '/' }), failure(null, 'Not Found (404)', { path: '/' })],
  ['null', 500, 'error', 'null', failure(1001, UNREADABLE, null)],
  ['a web page', 502, 'Bad Gateway', '<html>', failure(1000, UNREADABLE, null)],
  ['a lost connection', 0, 'error', '', failure(1000, 'system.checkServConn (0)', null)],
  ['a time-out', 0, 'timeout', '', failure(1000, 'system.timeoutServConn', null)],
])('refused: %s', (_, status, statusText, responseText, expected) => {
  expect(readAnswer(null, { status, statusText, responseText })).toMatchObject(expected);
});

test('no request at all', () => {
  expect(readAnswer(null)).toMatchObject(failure(1002, UNREADABLE, null));
});
