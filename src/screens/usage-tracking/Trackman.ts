import { AppConfig } from '~/kernel/config/AppConfig';
import { maskTokens } from '~/kernel/reporting/maskTokens';
import type { PageId } from '~/vocabulary/PageId';
import {
  type TrackerSettings,
  type UsageEvent,
  type UsageRecord,
  type UsageTransport,
  type UsageValues,
  usageTransports,
} from './usageTransports';

type ValueName = keyof UsageValues;

/** Unsent records, and the service that was configured when they were made. */
interface Batch {
  records: UsageRecord[];
  settings: TrackerSettings;
  transport: UsageTransport;
  timer: ReturnType<typeof setTimeout>;
}

/** Records come in bursts, and a request for each would compete with the app's own. */
const SEND_AFTER_MS = 1000;
/** These two limits keep a request small enough for the browser to finish it after the page has closed (64 KB). */
const MOST_RECORDS_A_REQUEST = 30;
const LONGEST_LABEL = 500;

/**
 * The usage tracker. Records nothing unless the configuration's `trackman` is enabled, with a key and a known
 * transport.
 */
export class TrackmanClass {
  private readonly values: UsageValues = {};
  private batch: Batch | undefined;

  constructor(
    private readonly config: Pick<AppConfig, 'trackman'> = AppConfig,
    private readonly transports: Readonly<Partial<Record<string, UsageTransport>>> = usageTransports,
  ) {}

  install(): void {
    addEventListener('pagehide', () => this.flush());
    // A phone may end a hidden page without any further event.
    document.addEventListener('visibilitychange', () => this.flush());
  }

  event({ category, action, label, value }: UsageEvent): void {
    // An error text may quote an address.
    const safeLabel = label && maskTokens(label).slice(0, LONGEST_LABEL);
    this.record({ type: 'event', category, action, label: safeLabel, value, ...this.values });
  }

  /** Sets a value that goes with all following records. */
  set(entry: { label: ValueName; value: string }): void;
  set(name: ValueName, value: string): void;
  set(first: ValueName | { label: ValueName; value: string }, value?: string): void {
    if (typeof first === 'string') this.values[first] = value;
    else this.values[first.label] = first.value;
  }

  changePage({ pageId }: { pageId: PageId }): void {
    this.record({ type: 'page', pageId, ...this.values });
  }

  private flush(): void {
    if (!this.batch) return;
    const { records, settings, transport, timer } = this.batch;
    this.batch = undefined;
    clearTimeout(timer);
    transport(settings, records);
  }

  private record(record: UsageRecord): void {
    const settings = this.config.trackman;
    const transport = this.transports[settings?.transport ?? ''];
    if (!settings?.enable || !settings.key || !transport) return;
    if (this.batch?.settings !== settings) this.flush();
    this.batch ??= { records: [], settings, transport, timer: setTimeout(() => this.flush(), SEND_AFTER_MS) };
    if (this.batch.records.push(record) >= MOST_RECORDS_A_REQUEST) this.flush();
  }
}

export const Trackman = new TrackmanClass();
