import { busEvent, eventTable } from '../eventTable';

/** Single sign-on, which tells only the user's id and tokens. */
export const SignOnEvents = eventTable('sign-on', {
  /** The current user's other fields have been read from the server. This usually comes after `onLogin`. */
  onUserRead: busEvent(),
});
