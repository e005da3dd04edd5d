export type TokenClaims = Record<string, unknown>;

/** The claims that a token carries in its middle part; an unreadable token has none, since hooks read fields of them. */
export function parseToken(token: string): TokenClaims {
  try {
    const encoded = token.split('.')[1]!.replaceAll('-', '+').replaceAll('_', '/');
    const bytes = Uint8Array.from(atob(encoded), (character) => character.charCodeAt(0));
    const claims: unknown = JSON.parse(new TextDecoder().decode(bytes));
    return typeof claims === 'object' && claims ? (claims as TokenClaims) : {};
  } catch {
    return {};
  }
}
