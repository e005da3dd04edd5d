import { createHash, randomBytes } from 'node:crypto';
import { Refusal } from './http/Refusal.ts';

interface Session {
  userId: string;
  expired?: true;
}

const WRONG_TOKEN = 106;
const TOKEN_EXPIRED = 214;

/** Who holds which access token. Only digests of the tokens are kept, since they are written to the disk. */
export class Sessions {
  constructor(private readonly sessions: Record<string, Session> = {}) {}

  open(user: { id: string; email?: unknown }): string {
    const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
    const claims = { userId: user.id, email: user.email, iat: Math.floor(Date.now() / 1000) };
    const token = [part({ typ: 'JWT' }), part(claims), randomBytes(24).toString('base64url')].join('.');
    this.sessions[digest(token)] = { userId: user.id };
    return token;
  }

  /** Returns the id of the token's user. Throws different codes for an expired token and an unknown one. */
  check(token: string | undefined): string {
    const session = this.find(token);
    if (session.expired) throw new Refusal(401, TOKEN_EXPIRED, 'Access token has to be renewed');
    return session.userId;
  }

  find(token: string | undefined): Session {
    const session = this.sessions[digest(token ?? '')];
    if (!session) throw new Refusal(401, WRONG_TOKEN, 'Wrong access token');
    return session;
  }

  /** Expires one token, or all tokens when none is given. */
  expire(token?: string): void {
    const ended = token ? [this.find(token)] : Object.values(this.sessions);
    for (const session of ended) session.expired = true;
  }

  close(token: string): void {
    delete this.sessions[digest(token)];
  }

  toJSON(): object {
    return this.sessions;
  }
}

function digest(token: string): string {
  return createHash('sha256').update(token).digest('base64url');
}
