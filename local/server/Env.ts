import type { HttpBindings } from '@hono/node-server';
import type { Rights } from './Rights.ts';
import type { Space } from './state/Space.ts';

/** What handlers find in their context: `c.var.space`, `c.var.rights`. */
export interface Env {
  Bindings: Partial<HttpBindings>;
  Variables: {
    space: Space;
    token: string;
    /** The rights of the logged-in user; absent only on the few addresses that answer everybody. */
    rights: Rights;
  };
}
