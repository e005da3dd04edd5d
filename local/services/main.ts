import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { RoleMembers } from '~/entities/assignment/RoleMembers';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Broadcast } from '~/kernel/base/Broadcast';
import { hasUnsentChanges } from '~/kernel/ports/hasUnsentChanges';
import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import type { EntityRef } from '~/vocabulary/EntityRef';
import type { ObjectType } from '~/vocabulary/ObjectType';
import { AppStore } from '~/offline-store/store/AppStore';
import { UploaderEvents } from '~/vocabulary/events/UploaderEvents';

/** Throws where a user would not see the item. */
function findShown(item: { id: string; type: string }): EntityRef & { ancestry?: string } {
  const found = AppStore.getEntitySync(item);
  if (!found) throw new Error(`the ${item.type} is not shown`);
  return { ...found, type: item.type as ObjectType };
}

const services = {
  findShown,
  awaitStartContexts,
  contexts: DomainContextProvider,
  RoleMembers,
  hasUnsentChanges,
  hasUnsentUploads,
  AppStore,
  Broadcast,
  PathUtils,
  UploaderEvents,
};

declare global {
  /** The app's own services, for journeys that make more changes than screens could. */
  var localServices: typeof services;
}

globalThis.localServices = services;
