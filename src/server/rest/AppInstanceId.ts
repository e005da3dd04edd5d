import { guid } from '~/kernel/values/guid';

/**
 * Identifies this running instance to the servers, which replay missed events to its sockets. Kept in memory only: a
 * duplicated browser tab would copy a stored id.
 */
export const AppInstanceId = guid();
