/** Where single sign-on starts on the main server. */
export const KEYCLOAK_LINK = '/oauth2/authorization/keycloak';
