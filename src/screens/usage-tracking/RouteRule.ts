import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { createTrackmanRule } from './createTrackmanRule';

/** Single sign-on brings its tokens in the query, and a reset link has its token in a segment after "start". */
const withoutTokens = (address: string) => /^\/*start(?=\/)/i.exec(address)?.[0] ?? address.split('?')[0];

export const RouteRule = createTrackmanRule('route', {
  onStart(events) {
    let last: string | undefined;
    events.on(RouteEvents.changed, (address) => {
      const location = withoutTokens(address);
      if (location !== last) this.event('changed', location);
      last = location;
    });
  },
});
