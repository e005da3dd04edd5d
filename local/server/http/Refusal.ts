const NO_ACCESS = 129;
const TOKEN_CODES = new Set([106, 202, 214, 215]);

/** An answer other than success. `code` is one of the result codes that the app has texts for. */
export class Refusal extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 500,
    readonly code: number,
    message: string,
  ) {
    super(message);
  }

  /** The newer servers put the details as JSON text into `message`. */
  toBody(): object {
    if (this.status === 401) return { status: 401, message: JSON.stringify({ code: this.code }) };
    if (this.status === 403) return { status: 403, message: this.message };
    return { status: this.status, message: JSON.stringify({ errorCode: this.code, message: this.message }) };
  }

  /** The older server answers every refusal with status 200 and a code in the envelope. */
  toEnvelope(): object {
    return { code: this.code, message: this.message, time: Date.now(), response: null };
  }

  /** The refusal that belongs to a result code. */
  static withCode(code: number): Refusal {
    if (TOKEN_CODES.has(code)) return new Refusal(401, code, 'Wrong access token');
    return code === NO_ACCESS ? Refusal.forbidden() : new Refusal(400, code, 'Refused');
  }

  static readonly forbidden = () => new Refusal(403, NO_ACCESS, 'The user has no access');
  static readonly missing = () => new Refusal(404, 188, 'Entity not found');
  static readonly badRequest = (message = 'Bad request') => new Refusal(400, 127, message);
}
