import { makeObservable, observable, runInAction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { BoolCollection } from '~/kernel/collections/BoolCollection';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SyncProgressStatus } from './SyncProgressStatus';

export type SyncBarKind = 'process' | 'done' | 'fail' | 'offline';

const DONE_MS = 2000;
const INCOMPLETE_MS = 5000;
/** No page can show anything without these. */
const NEEDED_TYPES: readonly string[] = [ObjectType.PERMISSION, ObjectType.PROJECT, ObjectType.USER];

/** Knows how far the phone's copy is, and what the user is to see of it. */
export class SyncProgressChecker {
  status: SyncProgressStatus = SyncProgressStatus.WAIT;
  /** What the bar at the top says, if it is there. */
  bar: SyncBarKind | undefined = undefined;
  /** The page that covers the app: without a connection, a copy that lacks the most important types is of no use. */
  isFailureShown = false;
  private readonly names = new BoolCollection();
  /** The downloads that have given up for now. */
  private readonly incomplete = new Set<string>();
  private hideTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly bus: EventBus = Broadcast,
    /** The types that the phone cannot show without a connection. */
    private readonly getMissingTypes: () => readonly string[] = () => NEEDED_TYPES,
  ) {
    makeObservable(this, { status: observable, bar: observable, isFailureShown: observable });
  }

  install(): void {
    this.bus.on(OnlineCheckEvents.offline, (isPaused) => {
      if (isPaused) return;
      if (this.status === SyncProgressStatus.DONE) this.show(SyncProgressStatus.DONE, 'offline');
      // Before a login nothing is here, and nothing is expected.
      else if (this.status !== SyncProgressStatus.WAIT || this.isUsable()) this.onOfflineStart();
    });
    // First, so that a download that starts on the same event shows its own bar.
    this.bus.on(OnlineCheckEvents.online, undefined, () => this.onOnline(), undefined, true);
  }

  /** The app has started without a connection. */
  onOfflineStart(): void {
    // Only missing types count as a failure. The phone can do without a few events that were being written.
    if (this.getMissingTypes().length) this.onSyncFail();
    else this.show(SyncProgressStatus.DONE, 'offline');
  }

  onSyncStart(name: string): void {
    this.names.add(name);
    if (this.status !== SyncProgressStatus.PROCESSING) this.show(SyncProgressStatus.PROCESSING, 'process');
  }

  onSyncDone(name: string, isComplete = true): void {
    if (isComplete) this.incomplete.delete(name);
    else this.incomplete.add(name);
    if (!this.names.has(name) || !this.names.delete(name).isEmpty() || this.status !== SyncProgressStatus.PROCESSING)
      return;
    if (this.incomplete.size) return this.show(SyncProgressStatus.WAIT);
    this.show(SyncProgressStatus.DONE, 'done');
    this.hideTimer = setTimeout(() => this.show(SyncProgressStatus.DONE), DONE_MS);
  }

  onSyncFail(): void {
    const isUsable = this.isUsable();
    this.show(SyncProgressStatus.FAIL, 'fail', !isUsable);
    if (isUsable) this.hideTimer = setTimeout(() => this.show(SyncProgressStatus.FAIL, 'offline'), INCOMPLETE_MS);
  }

  /** Everything has been found complete, without any work that would have said so. */
  settle(): void {
    if (!this.names.isEmpty() || this.incomplete.size || this.status === SyncProgressStatus.DONE) return;
    this.show(SyncProgressStatus.DONE);
  }

  reset(): void {
    this.names.clear();
    this.incomplete.clear();
    this.show(SyncProgressStatus.WAIT);
  }

  private onOnline(): void {
    const { status } = this;
    if (status === SyncProgressStatus.FAIL || status === SyncProgressStatus.DONE) this.show(status);
  }

  private isUsable(): boolean {
    return !this.getMissingTypes().some((type) => NEEDED_TYPES.includes(type));
  }

  private show(status: SyncProgressStatus, bar?: SyncBarKind, isFailureShown = false): void {
    clearTimeout(this.hideTimer);
    runInAction(() => {
      this.status = status;
      this.bar = bar;
      this.isFailureShown = isFailureShown;
    });
  }
}
