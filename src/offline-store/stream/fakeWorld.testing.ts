import { EventBus } from '~/kernel/base/EventBus';
import { Suspend } from '~/kernel/base/Suspend';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import type { StreamWorld } from './streamWorld';

interface Post extends Suspend {
  data: { id: string; data: { id: string } };
  headers: Record<string, string>;
}

/** A server and a connection that do what a test says. */
export function fakeWorld() {
  const posts: Post[] = [];
  const sockets: FakeSocket[] = [];
  let isOnline = false;

  class FakeSocket {
    isClosed = false;
    readonly sent: unknown[] = [];
    declare onopen: (event: unknown) => void;
    declare onclose: (event: unknown) => void;
    declare onmessage: (event: unknown) => void;
    constructor(readonly url: string) {
      sockets.push(this);
    }
    send(message: unknown) {
      this.sent.push(message);
    }
    close() {
      this.isClosed = true;
    }
  }

  const bus = new EventBus('stream-test');
  const world: StreamWorld = {
    bus,
    user: { getUserId: () => 'user', getToken: () => 'to+ken', isLoggedIn: () => true },
    isOnline: () => isOnline,
    http: {
      post(_url, data, options) {
        const post = Object.assign(new Suspend(), { data, headers: options?.headers });
        posts.push(post as Post);
        return post;
      },
    },
    revision: { isCorrect: () => true },
    Socket: FakeSocket as unknown as typeof WebSocket,
  };
  return {
    world,
    bus,
    posts,
    sockets,
    go: (state: 'online' | 'offline') => {
      isOnline = state === 'online';
      if (isOnline) bus.trig(OnlineCheckEvents.online);
      else bus.trig(OnlineCheckEvents.offline, false);
    },
  };
}
