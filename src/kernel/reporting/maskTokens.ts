/** The addresses of sign-on and of the sockets have a token in the query, and a reset link has one in its path. */
const TOKENS_IN_ADDRESSES = /(token=|start\/reset\/)[^&#/"\\\s]+/gi;

/** Replaces the tokens in the addresses that a text contains by "...". For texts that go to an outside service. */
export const maskTokens = (text: string): string => text.replace(TOKENS_IN_ADDRESSES, '$1...');
