export type TokenClaims = Record<string, unknown>;

/** Decodes the claims in a token's middle part. Returns {} for an unreadable token, because hooks read fields of it. */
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
