import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
import { Stream, type StreamClass } from './Stream';
import { type StreamWorld, streamWorld } from './streamWorld';

const USER_STREAM = 'user';

/** Has the servers tell what concerns the user, for as long as he is logged in. */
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
