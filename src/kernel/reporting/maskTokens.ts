/** The addresses of sign-on and of the sockets have a token in the query, and a reset link has one in its path. */
const TOKENS_IN_ADDRESSES = /(token=|start\/reset\/)[^&#/"\\\s]+/gi;
/**
 * The queries of views have the user's record as JSON. Inside a JSON text its quotes are escaped, and the first plain
 * one ends the address.
 */
const USERS_IN_ADDRESSES = /(currentUser=)(?:(?:\{|%7B)"\w[^&#]*|(?:\\.|[^&#"\\])+)/g;

/** Replaces what is secret or personal in the addresses of a text by "...". */
export const maskTokens = (text: string): string =>
  text.replace(TOKENS_IN_ADDRESSES, '$1...').replace(USERS_IN_ADDRESSES, '$1...');
