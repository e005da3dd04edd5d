import { CurrentUser } from './CurrentUser';

/** Call it when a request is sent. The returned check is false if the answer would reach another user. */
export function sameUser(): () => boolean {
  const id = CurrentUser.getUserId();
  return () => CurrentUser.itsMe(id);
}
