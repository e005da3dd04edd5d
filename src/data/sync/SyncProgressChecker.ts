import { makeObservable, observable, runInAction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { BoolCollection } from '~/kernel/collections/BoolCollection';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { SyncProgressStatus } from './SyncProgressStatus';

export type SyncBarKind = 'process' | 'done' | 'fail' | 'offline';

const DONE_MS = 2000;

/** Knows how far the phone's copy is, and what the user is to see of it. */
export class SyncProgressChecker {
  status: SyncProgressStatus = SyncProgressStatus.WAIT;
  /** What the bar at the top says, if it is there. */
  bar: SyncBarKind | undefined = undefined;
  /** The page that covers the app: without a connection, an incomplete copy is of no use. */
  isFailureShown = false;
  private readonly names = new BoolCollection();
  /** The downloads that have given up for now. */
  private readonly incomplete = new Set<string>();
  private hideTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly isCopyComplete: () => boolean = () => false,
  ) {
    makeObservable(this, { status: observable, bar: observable, isFailureShown: observable });
  }

  install(): void {
    this.bus.on(OnlineCheckEvents.offline, (isPaused) => {
      if (isPaused) return;
      // Also while a few events are being written: the phone can do without them.
      const isUsable = this.status === SyncProgressStatus.DONE || this.isCopyComplete();
      if (isUsable) this.show(SyncProgressStatus.DONE, 'offline');
      else this.onSyncFail();
    });
    // First, so that a download that starts on the same event shows its own bar.
    this.bus.on(OnlineCheckEvents.online, undefined, () => this.onOnline(), undefined, true);
  }

  /** The app has started without a connection. */
  onOfflineStart(): void {
    if (this.isCopyComplete()) this.show(SyncProgressStatus.DONE, 'offline');
    else this.show(SyncProgressStatus.FAIL, 'fail');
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
    if (this.status === SyncProgressStatus.PROCESSING) this.show(SyncProgressStatus.FAIL, 'fail');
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

  private show(status: SyncProgressStatus, bar?: SyncBarKind): void {
    clearTimeout(this.hideTimer);
    runInAction(() => {
      this.status = status;
      this.bar = bar;
      this.isFailureShown = bar === 'fail';
    });
  }
}
