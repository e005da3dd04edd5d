/*
 * Reads the children of one store item together with the path leading to it, and keeps them fresh.
 * Store events and changes of rights lead to the same debounced load, and the answer is accepted
 * only if no later load has begun. Until the first answer the hook returns undefined; after that
 * the previous list stays while another is read.
 */
import { useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { onRightsChanged } from '~/access/onRightsChanged';
import { PermissionCollection } from '~/access/PermissionCollection';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import { AppStore } from '~/offline-store/store/AppStore';
import { SyncEntityTree } from '~/offline-store/store/SyncEntityTree';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { FavoriteEvents } from '~/vocabulary/events/FavoriteEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

export interface StoreList {
  /** From the topmost project down to the open item. */
  trail: StoreItem[];
  items: StoreItem[];
}

const NAMESPACE = '.gallery-store';
const TABLES = [ProjectEntriesEvents, ProjectTaskEvents, FavoriteEvents, ProjectsLoadEvents, AppStoreModeEvents];
/**
 * The values of the tables are the event names, flattened so that one subscription covers the five
 * tables.
 */
const EVENTS = TABLES.flatMap((table) => Object.values(table));
const TYPES = { project: true, folder: true, plan: true };
/**
 * One change can send several events; those closer together than this end in a single read.
 */
const BURST_MS = 20;

function readTrail(open: StoreItem | undefined): StoreItem[] {
  if (!open) return [];
  // Ancestors arrive from the nearest upwards, hence the reversal. The condition keeps the
  // organisation out, so the trail starts at a project.
  const above = SyncEntityTree.collectAncestors(open.id, open.type!, ({ type }) => type !== ObjectType.ORGANIZATION);
  return [...above.reverse(), open];
}

/** What the older store holds below an item, asked again whenever something has changed. */
export function useStoreList(parentId: string | undefined, parentType: string): StoreList | undefined {
  const [list, setList] = useState<StoreList>();

  useEffect(() => {
    const loads = latestOnly();
    const load = debounce(() => {
      const isNewest = loads.next();
      const onLoaded = (open: StoreItem | undefined, items: StoreItem[]) => {
        if (isNewest()) setList({ trail: readTrail(open), items });
      };
      // The store is read after the permissions have loaded.
      PermissionCollection.waitLoadPermissions(() =>
        AppStore.getProjects({ parentId, parentType, types: TYPES, onLoaded }),
      );
    }, BURST_MS);
    load();
    const stopFollowing = onRightsChanged(load);
    Broadcast.on(EVENTS, NAMESPACE, () => load());
    // Stops a waiting load and also disowns one under way, so that a late answer for the former
    // parent cannot replace the new list.
    return () => {
      load.stop();
      loads.drop();
      stopFollowing();
      Broadcast.off(NAMESPACE);
    };
  }, [parentId, parentType]);

  return list;
}
