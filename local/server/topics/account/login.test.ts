import { afterEach, expect, test, vi } from 'vitest';
import { connect } from '../../http/connect.ts';
import { serveForTests } from '../../serveForTests.ts';

const server = await serveForTests();

afterEach(() => vi.restoreAllMocks());

const codeOf = (answer: { body: unknown }) => {
  const { code, errorCode } = JSON.parse((answer.body as { message: string }).message);
  return code ?? errorCode;
};

test('a renewed token replaces the old one, which only has to be renewed again', async () => {
  const admin = await connect(`${server.url}/s/renewal`, 'admin');
  const { body } = await admin.send('POST', '/nrs/login/refresh', {});
  expect(codeOf(await admin.send('GET', '/nrs/project'))).toBe(214);
  expect((await admin.send('POST', '/nrs/login/refresh', {})).status).toBe(200);

  const headers = { 'x-auth-token': (body as { response: string }).response };
  const answer = await fetch(`${server.url}/s/renewal/nrs/project`, { headers });
  expect(answer.status).toBe(200);
});

test('a logout ends the session for good', async () => {
  const admin = await connect(`${server.url}/s/logout`, 'admin');
  await admin.send('POST', '/nrs/user/logout', {});
  expect(codeOf(await admin.send('GET', '/nrs/project'))).toBe(106);
  expect(codeOf(await admin.send('POST', '/nrs/login/refresh', {}))).toBe(106);
});

test('wrong passwords count down to a refusal; a changed password holds and shows nowhere', async () => {
  const space = `${server.url}/s/passwords`;
  const [clarke, admin] = [await connect(space, 'clarke'), await connect(space, 'admin')];
  const password = 'Another-2025!';
  const patch = [{ op: 'replace', path: '/password', value: password }];
  const renewed = await clarke.send('PATCH', '/nrs/user', { ids: [clarke.userId], patch });
  expect(renewed).toMatchObject({ status: 200, body: expect.stringMatching(/^[\w-]+\.[\w-]+\.[\w-]+$/) });
  expect(codeOf(await clarke.send('PATCH', '/nrs/user', { ids: [clarke.userId], patch }))).toBe(214);
  expect(JSON.stringify(await admin.read(`/user?ids=${clarke.userId}`))).not.toContain(password);

  const refused = [
    { ...patch[0], value: 'Refused-2025!' },
    { op: 'move', from: '/no', path: '/name' },
  ];
  expect((await admin.send('PATCH', '/nrs/user', { ids: [clarke.userId], patch: refused })).status).toBe(400);

  const email = 'clarke@inspect.example';
  const tryOld = () => clarke.send('POST', '/nrs/login', { email, password: 'Clarke-2024!' });
  expect((await tryOld()).body).toEqual({ status: 400, message: '{"errorCode":101,"message":"4"}' });
  expect((await clarke.send('POST', '/nrs/login', { email, password })).status).toBe(200);
  for (let attempt = 0; attempt < 5; attempt++) expect(codeOf(await tryOld())).toBe(101);
  expect(codeOf(await clarke.send('POST', '/nrs/login', { email, password }))).toBe(210);
});

test('a mailed link sets a new password, once', async () => {
  const url = `${server.url}/s/reset`;
  const guest = await connect(url, 'guest');
  const email = 'guest@stroygrad.example';
  vi.spyOn(console, 'log').mockImplementation(() => {});
  for (const expected of [{}, { code: 111 }]) {
    const answers = await Promise.all(
      [email, 'nobody@stroygrad.example'].map((each) => guest.send('POST', '/nrs/login/forgot', { email: each })),
    );
    expect(answers[0]).toEqual(answers[1]);
    expect(answers[0]!.body).toEqual(expected);
  }
  const { mails } = (await (await fetch(`${url}/faults`)).json()) as { mails: { to: string; link: string }[] };
  expect(mails).toEqual([{ to: email, link: expect.stringContaining(`${url}/#/start/reset/`) }]);

  const order = { password: 'Another-2025!', resetToken: mails[0]!.link.split('/').at(-1) };
  expect((await guest.send('POST', '/nrs/login/reset', order)).status).toBe(200);
  expect(codeOf(await guest.send('POST', '/nrs/login/reset', order))).toBe(119);
  expect((await guest.send('POST', '/nrs/login', { email, password: order.password })).status).toBe(200);
});

test('an e-mail address in other letters is that of the same user', async () => {
  const url = `${server.url}/s/letters`;
  const [admin, guest] = [await connect(url, 'admin'), await connect(url, 'guest')];
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const email = 'Guest@StroyGrad.example';
  expect((await admin.send('POST', '/nrs/user/invite', { email })).body).toMatchObject({
    response: { id: guest.userId },
  });
  const login = await guest.send('POST', '/nrs/login', { email, password: 'Guest-2024!' });
  expect(login.body).toMatchObject({ id: guest.userId });
});
