import type { Release } from '~/kernel/base/Release';
import { onEvents } from '~/kernel/base/onEvents';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';

/** A part of the sheet that can be read again. */
export interface SheetPart {
  /** Adds what the sheet lacks. Never rejects, but reports a failure as a new gap. */
  refill(): Promise<void>;
}

interface Gap {
  isHidden: boolean;
}

/** A gap in the connection may be too short to be announced, or the server may be busy. */
const PAUSES_MS = [5000, 30_000, 120_000];

/**
 * What could not be loaded of one open sheet. It is read again after a pause, with the connection, and at the next
 * visit.
 */
export class SheetGaps {
  private readonly gaps = new Map<SheetPart, Gap>();
  private readonly filling = new Set<SheetPart>();
  private isOpen = false;
  private tries = 0;
  private timer?: ReturnType<typeof setTimeout>;
  private stopListening: Release = () => {};

  /** `show` tells the user whether the sheet is incomplete. */
  constructor(private readonly show: (isIncomplete: boolean) => void) {}

  /** Called when the sheet is complete but for its gaps. Nothing can be added to it before. */
  open(): void {
    this.isOpen = true;
    this.stopListening = onEvents(OnlineCheckEvents.online, () => this.fill());
    this.update();
  }

  close(): void {
    this.isOpen = false;
    this.stopListening();
    clearTimeout(this.timer);
    this.gaps.clear();
    this.show(false);
  }

  /**
   * While the sheet opens, the user is also told why. A gap that is `isHidden` is filled, too, but the sheet does not
   * count as incomplete.
   */
  report(part: SheetPart, failure: unknown, { isHidden = false } = {}): void {
    if (isHidden || this.isOpen || this.gaps.size) logFailure('a part of the sheet could not be read', failure);
    else showFailure(failure);
    this.add(part, { isHidden });
  }

  add(part: SheetPart, gap: Gap = { isHidden: false }): void {
    this.gaps.set(part, gap);
    this.update();
  }

  /**
   * The sheet may lack something without a failure: it was read while the phone's copy was being brought up to date.
   */
  readSoon(part: SheetPart): void {
    this.add(part, { isHidden: this.gaps.get(part)?.isHidden ?? true });
  }

  drop(part: SheetPart): void {
    this.gaps.delete(part);
    this.update();
  }

  /** Reads what is missing again. */
  fill(): void {
    this.tries = 0;
    this.fillNow();
  }

  private fillNow(): void {
    if (!this.isOpen) return;
    for (const [part, gap] of this.gaps) void this.refill(part, gap);
  }

  private async refill(part: SheetPart, gap: Gap): Promise<void> {
    if (this.filling.has(part)) return;
    this.filling.add(part);
    await part.refill();
    this.filling.delete(part);
    // Another gap of the same part has been reported meanwhile if the record is a new one.
    if (this.gaps.get(part) === gap) this.gaps.delete(part);
    this.update();
  }

  private update(): void {
    if (!this.isOpen) return;
    const gaps = [...this.gaps.values()];
    this.show(gaps.some(({ isHidden }) => !isHidden));
    clearTimeout(this.timer);
    if (!gaps.length) this.tries = 0;
    else if (this.tries < PAUSES_MS.length) this.wait();
  }

  private wait(): void {
    this.timer = setTimeout(() => {
      // Without a connection the next try waits for it.
      if (!OnlineCheck.isOnline()) return;
      this.tries++;
      this.fillNow();
    }, PAUSES_MS[this.tries]);
  }
}
