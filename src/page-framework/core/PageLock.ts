type KeyListener = (event: KeyboardEvent) => void;

export interface PageHold {
  /** The page's container, and the classes that pin the page while the lock is held. */
  container?: Element | null;
  classes?: readonly string[];
  /** The page's `keydown` listener. It is removed from the document while the lock is held. */
  keys?: KeyListener;
  /** Restores the window's scroll position on release. */
  keepsPosition?: boolean;
}

/**
 * Freezes the page behind open dialogs and popups. Each of them holds the lock separately, so they may close in any
 * order: the page stays frozen until the last one calls `release`.
 */
export class PageLock {
  private readonly holds = new Map<object, PageHold & { top?: number }>();
  private readonly silent = new Set<KeyListener>();

  constructor(private readonly scrollTo = (top: number) => window.scrollTo(0, top)) {}

  get isHeld(): boolean {
    return this.holds.size > 0;
  }

  hold(owner: object, hold: PageHold): void {
    if (this.holds.has(owner)) return;
    const top = window.scrollY;
    // A pinned page keeps showing the part that it was scrolled to.
    if (!this.isHeld) document.body.style.setProperty('--kv-page-top', `${-top}px`);
    this.holds.set(owner, { ...hold, top: hold.keepsPosition ? top : undefined });
    hold.container?.classList.add(...(hold.classes ?? []));
    if (!hold.keys) return;
    document.removeEventListener('keydown', hold.keys);
    this.silent.add(hold.keys);
  }

  release(owner: object): void {
    const released = this.holds.get(owner);
    if (!released) return;
    const owners = [...this.holds.values()];
    const above = owners.slice(owners.indexOf(released) + 1).find(({ top }) => top !== undefined);
    this.holds.delete(owner);

    const stillUsed = new Set([...this.holds.values()].flatMap(({ classes = [] }) => classes));
    released.container?.classList.remove(...(released.classes ?? []).filter((name) => !stillUsed.has(name)));
    if (!this.isHeld) this.restoreKeyListeners();
    if (released.top === undefined) return;
    // A later holder recorded its position when the page was already pinned, so it inherits the real one.
    if (above) above.top = released.top;
    else this.scrollTo(released.top);
  }

  private restoreKeyListeners(): void {
    for (const keys of this.silent) document.addEventListener('keydown', keys);
    this.silent.clear();
  }
}

export const pageLock = new PageLock();
