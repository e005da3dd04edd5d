/** Where the second factor of a login comes from: an authenticator app, or a mail. */
export const UserAuthenticatorType = { GOOGLE: 'google', EMAIL: 'email' } as const;

export type UserAuthenticatorType = (typeof UserAuthenticatorType)[keyof typeof UserAuthenticatorType];
