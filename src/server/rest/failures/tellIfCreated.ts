import { OnlineCheck } from '~/server/session/OnlineCheck';
import { RequestUtils } from '../RequestUtils';
import { MAY_BE_CREATED } from './RequestFailure';

/**
 * For a request that makes a document, or copies or imports works. The server goes on without the connection, as when a
 * phone is locked meanwhile.
 */
export async function tellIfCreated<T>(request: () => Promise<T>): Promise<T> {
  const wasOnline = OnlineCheck.isOnline();
  try {
    return await request();
  } catch (failure) {
    const mayBeCreated = wasOnline && RequestUtils.isLostConnectionError(failure);
    throw mayBeCreated ? { ...Object(failure), message: MAY_BE_CREATED } : failure;
  }
}
