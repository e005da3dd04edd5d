/*
 * Describes menu items to the data layer, with their endpoint and the events of their changes. One
 * map of events serves both `events` and `localEvents`, and the cache is updated or cleared of
 * items by the same three events.
 */
import { AppConfig } from '~/kernel/config/AppConfig';
import { Helper } from '~/kernel/Helper';
import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { MenuItemEvents } from '~/vocabulary/events/pages/MenuItemEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { MenuItem } from './MenuItem';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    menuItem: { query: Query<MenuItem> };
  }
}

const { onCreated, onUpdated, onRemove } = MenuItemEvents;
const events = { CREATE: onCreated, UPDATE: onUpdated, DELETE: onRemove };

export const MenuItemContextClass = describeContext({
  name: ObjectType.MENU_ITEM,
  entity: MenuItem,
  endpoint: '/menu-items',
  events,
  localEvents: events,
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  withOffline: false,
  // Boolean turns the last operand of the chain, which may be the configured address, into a plain
  // true or false.
  hasPermission: () =>
    !Helper.isNative && Boolean(AppConfig.features.menuItems && AppConfig.server.additionalServiceUrl),
});
