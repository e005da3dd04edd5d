import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { Stream, type StreamClass } from './Stream';
import { type StreamWorld, streamWorld } from './streamWorld';

const USER_STREAM = 'user';

/** Subscribes to the user's stream at login, and unsubscribes at logout. */
export function followUser(
  stream: Pick<StreamClass, 'subscribe' | 'unsubscribe'> = Stream,
  { bus, user }: Pick<StreamWorld, 'bus' | 'user'> = streamWorld,
): void {
  let followedId: string | undefined;
  const leave = () => {
    if (followedId) stream.unsubscribe(followedId, USER_STREAM);
    followedId = undefined;
  };
  bus.on(CalverinEvents.onLogout, leave);
  bus.on(CalverinEvents.onLogin, () => {
    leave();
    followedId = user.getUserId() ?? undefined;
    if (followedId) stream.subscribe(followedId, USER_STREAM);
  });
}
