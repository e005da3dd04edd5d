import { accounts } from '../sample/accounts.ts';

export interface Answer {
  status: number;
  // Bodies differ by request; tests read them as they expect them.
  body: unknown;
}

export interface Connection {
  token: string;
  userId: string;
  send: (method: string, path: string, body?: unknown) => Promise<Answer>;
  /** The parsed body of a GET on the main server's newer interface. */
  read<T = Record<string, unknown>[]>(path: string): Promise<T>;
}

/** Logs in to a space as a user of the sample, for tests that read or write without the app. */
export async function connect(spaceUrl: string, login: string): Promise<Connection> {
  const { email, password } = accounts.find((account) => account.email.startsWith(`${login}@`))!;
  let token = '';

  async function send(method: string, path: string, body?: unknown): Promise<Answer> {
    const headers = { 'x-auth-token': token, 'x-app-instance-id': login, 'Content-Type': 'application/json' };
    const answer = await fetch(spaceUrl + path, { method, headers, body: JSON.stringify(body) });
    const text = await answer.text();
    return { status: answer.status, body: text && JSON.parse(text) };
  }

  const { body } = await send('POST', '/nrs/login', { email, password });
  const user = body as { id: string; accessToken: string };
  token = user.accessToken;
  return {
    token,
    userId: user.id,
    send,
    read: async <T>(path: string) => (await send('GET', `/nrs${path}`)).body as T,
  };
}
