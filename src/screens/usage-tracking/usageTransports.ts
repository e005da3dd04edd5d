import type { Configuration } from '~/kernel/config/Configuration';
import type { PageId } from '~/vocabulary/PageId';

export type TrackerSettings = NonNullable<Configuration['trackman']>;

export interface UsageEvent {
  category: string;
  action: string;
  label?: string;
  value?: number;
}

export interface UsageValues {
  language?: string;
  appVersion?: string;
  /** The user's e-mail, or "anonymous". */
  dimension1?: string;
  /** The id of the organisation's configuration. */
  dimension3?: string;
}

export type UsageRecord = UsageValues & (({ type: 'event' } & UsageEvent) | { type: 'page'; pageId: PageId });

/** Hands records to a service. Never throws: what cannot be delivered is dropped. */
export type UsageTransport = (settings: TrackerSettings, records: readonly UsageRecord[]) => void;

/** Not through the REST client, which would add the session's token and take a dead service for a lost connection. */
const post: UsageTransport = ({ url, key, name, type }, records) => {
  if (!url) return;
  fetch(url, {
    method: 'POST',
    body: JSON.stringify({ key, name, type, records }),
    mode: 'no-cors',
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
    keepalive: true,
  }).catch(() => {});
};

/** By the name in `trackman.transport`. */
export const usageTransports: Readonly<Partial<Record<string, UsageTransport>>> = { http: post };
