/** The server's code for a token that has to be renewed. */
export const TOKEN_RAN_OUT = 214;
