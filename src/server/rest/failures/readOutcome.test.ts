import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { translate } from '~/i18n/translate';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { readOutcome } from './readOutcome';

beforeEach(() => {
  vi.spyOn(CommonLogger, 'error').mockReturnValue();
  vi.spyOn(translate, 'getCurrLang').mockReturnValue('en');
  vi.spyOn(translate, 'getTranslate').mockReturnValue('Attempts left: ');
});
afterEach(() => vi.restoreAllMocks());

const json = JSON.stringify;

test.each([
  ['a list', [{ id: 'a' }]],
  ['nothing', null],
  ['an envelope without error', { code: 0, message: 'OK', response: 1 }],
  ['an entity that has a code', { code: 'A-1', name: 'Walls' }],
  ['a text', 'a;b;c'],
  ['an empty text', ''],
  ['a name in angle brackets', '<new> html'],
])('an accepted answer with %s is a success', (_, data) => {
  expect(readOutcome({ status: 200, data })).toEqual({ isDone: true, body: data });
});

test.each<[string, number, unknown, object, unknown?]>([
  ['an error with a code of ours', 200, { code: 105, message: 'plain' }, { code: 105, message: 'Server error' }],
  ['an error with a code without text', 200, { code: 999, message: 'plain' }, { code: 999, message: '' }],
  [
    'an error whose code is in the message',
    200,
    { error: true, message: json({ errorCode: 154 }) },
    { error: true, code: 154, message: 'Project not found' },
  ],
  [
    'an error in answer to a request for text',
    200,
    json({ code: 236, message: 'no' }),
    { code: 236, message: 'The entered code is not valid' },
  ],
  ['no access', 400, { status: 403, message: 'no' }, { status: 403, message: 'system.forbiddenError' }],
  [
    'a refused token',
    401,
    { status: 401, message: json({ code: 214 }) },
    { status: 401, message: 'system.errorHttpParse' },
    { code: 214 },
  ],
  [
    'a refused token without a code',
    401,
    { status: 401, message: 'who?' },
    { status: 401, message: 'system.errorHttpParse' },
  ],
  [
    'a status line that the body does not repeat',
    401,
    { message: json({ code: 106 }) },
    { message: 'Wrong access token' },
  ],
  [
    'a refusal with a code',
    404,
    { status: 404, message: json({ errorCode: 154, message: 'not here' }) },
    { status: 404, message: 'Project not found' },
  ],
  [
    'a refusal with a code without text',
    400,
    { status: 400, message: json({ errorCode: 231, message: 'Too late' }) },
    { status: 400, message: 'Too late' },
  ],
  [
    'wrong credentials',
    400,
    { code: 101, message: json({ errorCode: 101, message: '3' }), response: { message: '3' } },
    { code: 101, message: 'Wrong user credentials. Attempts left: 3', response: { message: '3' } },
  ],
  ['a refusal in plain words', 500, { status: 500, message: 'NullPointer' }, { status: 500, message: '' }],
  ['an empty failure', 500, '', { status: 500, data: '' }],
  ['the page of a proxy', 502, '<html>Bad gateway</html>', { status: 502, data: '<html>Bad gateway</html>' }],
  [
    'the login page of a Wi-Fi',
    200,
    '\n<?xml version="1.0"?>\n<!DOCTYPE html><html>Log in</html>',
    { code: 1000, message: 'system.checkServConn' },
  ],
  [
    'a script that leads to such a page',
    200,
    '<script>top.location.href="http://10.0.0.1/login"</script>',
    { code: 1000, message: 'system.checkServConn' },
  ],
  ['an answer that was cut off', 200, '[{"id":"a"},{"na', { code: 1000, message: 'system.checkServConn' }],
  ['a proxy that asks for a pause', 429, { message: 'Too many requests' }, { status: 429, message: '' }],
  ['a failure without a message', 409, { status: 409 }, { status: 409, data: { status: 409 } }],
])('%s fails with what the user should read', (_, status, data, failure, tokenError?) => {
  expect(readOutcome({ status, data })).toEqual({ isDone: false, failure, tokenError });
});

test('a lost connection has a code of its own, a cancelled request fails with nothing', () => {
  expect(readOutcome(undefined, 'Network Error')).toEqual({
    isDone: false,
    failure: { code: 1000, message: 'Network Error' },
  });
  expect(readOutcome()).toEqual({ isDone: false });
});
