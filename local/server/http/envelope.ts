/** Wraps a successful answer of the older server. */
export function envelope(response: unknown): object {
  return { code: 0, message: 'OK', time: Date.now(), response };
}
