/** The part of an address that the router works with: what follows "#". */
export interface AddressHistory {
  read(): string;
  /** Adds an entry and calls the listener synchronously. Does nothing if `address` is the current one. */
  write(address: string): void;
  /**
   * Like `write`, for an address whose popup closes. If that was opened from this address, the history returns there,
   * so that the next step back doesn't open it again.
   */
  returnTo(address: string): void;
  /** Changes the address of the current entry, without calling the listener. */
  replace(address: string): void;
  /** Moves through the history. The listener is called asynchronously, as when the user navigates. */
  go(steps: number): void;
  /** The index of the current entry among the entries of this app. */
  position(): number;
  isFresh(): boolean;
  baseUrl(): string;
  listen(listener: (address: string) => void): void;
  /**
   * Until the release, a step back of the user calls `close` and leaves the address as it is. The latest call counts
   * whose `isOpen` returns true.
   */
  closeOnBack(close: () => void, isOpen?: () => boolean): () => void;
  /** Closes what a step back of the user would close. Returns false if that would leave the page. */
  closeTopmost(): boolean;
  isCovered(): boolean;
}

const readFragment = () => location.hash.slice(1);
const withSlash = (text: string) => (text.startsWith('/') ? text : `/${text}`);

function toUrl(address: string): URL {
  const page = location.href.split('#')[0]!;
  const path = withSlash(address);
  return new URL(path === '/' ? page : `${page}#${path}`);
}

const readPosition = () => (history.state as { position?: number } | null)?.position;

/** Longer than any step takes: a second one would lead too far. */
const RETRY_AFTER_MS = 1000;

/** A dialog or menu over the page. */
interface Layer {
  close: () => void;
  isOpen: () => boolean;
}

/** The history is on its way to an entry whose page is shown already, as after a dialog of that page. */
interface Return {
  to: number;
  /** Where the history is now. */
  at: number;
  closing?: Layer;
  /** Changes of the address that came meanwhile: written now, they would change another page's entry. */
  later: (() => void)[];
  retry?: ReturnType<typeof setTimeout>;
}

/** Keeps the address in the web view's history, so that the back button works inside the app. */
export class HashHistory implements AddressHistory {
  private listener: (address: string) => void = () => {};
  private reported = withSlash(readFragment());
  private reportedAt = readPosition() ?? 0;
  /** By position. What was visited before a reload is missing. */
  private readonly addresses: string[] = [];
  private readonly overPage = new Set<Layer>();
  private returning?: Return;
  /** The next step is the app's own, as after a press of its back button. */
  private isOwnStep = false;

  read(): string {
    return this.returning ? this.reported : withSlash(readFragment());
  }

  write(address: string): void {
    const url = toUrl(address);
    if (withSlash(url.hash.slice(1)) === this.read()) return;
    const position = this.position() + 1;
    this.change(() => history.pushState({ position }, '', url));
    this.report(url, position);
  }

  returnTo(address: string): void {
    const url = toUrl(address);
    const next = withSlash(url.hash.slice(1));
    const at = this.position();
    let to = at - 1;
    while (this.addresses[to]?.startsWith(`${next}/`)) to--;
    if (this.returning || next === this.read() || this.addresses[to] !== next) return this.write(address);
    this.returning = { to, at, later: [] };
    this.goOn(this.returning);
    this.report(url, to);
  }

  replace(address: string): void {
    const url = toUrl(address);
    this.change(() => history.replaceState(history.state, '', url));
    this.note(url, this.position());
  }

  go(steps: number): void {
    this.change(() => {
      // Before the first page there is nothing: that step never arrives, and the next one is the user's.
      this.isOwnStep = this.position() + steps >= 0;
      history.go(steps);
    });
  }

  position(): number {
    return this.returning ? this.reportedAt : (readPosition() ?? 0);
  }

  isFresh(): boolean {
    return history.length <= 1;
  }

  baseUrl(): string {
    return location.href.split('#')[0]!.replace(/\/$/, '');
  }

  listen(listener: (address: string) => void): void {
    this.listener = listener;
    history.replaceState({ position: this.position() }, '');
    this.note(new URL(location.href), this.position());
    // One step raises both `popstate` and `hashchange`.
    addEventListener('popstate', () => this.follow(true));
    addEventListener('hashchange', () => this.follow(false));
  }

  closeOnBack(close: () => void, isOpen = () => true): () => void {
    const layer = { close, isOpen };
    this.overPage.add(layer);
    return () => void this.overPage.delete(layer);
  }

  closeTopmost(): boolean {
    const layer = this.findTopmost();
    layer?.close();
    return Boolean(layer);
  }

  isCovered(): boolean {
    return Boolean(this.findTopmost());
  }

  private findTopmost(): Layer | undefined {
    return [...this.overPage].findLast(({ isOpen }) => isOpen());
  }

  private follow(isStep: boolean): void {
    const isNew = !history.state;
    if (isNew) {
      // An address that was typed, or a plain link, has no position. No entry follows it: a return ends here.
      history.replaceState({ position: (this.returning?.at ?? this.reportedAt) + 1 }, '');
      clearTimeout(this.returning?.retry);
      this.returning = undefined;
    }
    if (this.returning) {
      if (isStep) this.goOn(this.returning);
      return;
    }
    const { isOwnStep } = this;
    if (isStep) this.isOwnStep = false;
    const position = this.position();
    const closing = this.findTopmost();
    if (isStep && !isOwnStep && !isNew && closing && position < this.reportedAt) {
      this.returning = { to: this.reportedAt, at: position, closing, later: [] };
      this.goOn(this.returning);
    } else if (this.read() === this.reported) this.note(new URL(location.href), position);
    else this.report(new URL(location.href), position);
  }

  private goOn(step: Return): void {
    clearTimeout(step.retry);
    step.at = readPosition() ?? 0;
    // `history.go(0)` would load the page anew.
    if (step.at !== step.to) {
      history.go(step.to - step.at);
      // The browser drops this step if the user takes another one, out of the app, at the same moment.
      step.retry = setTimeout(() => this.goOn(step), RETRY_AFTER_MS);
      return;
    }
    this.returning = undefined;
    for (const change of step.later) change();
    if (step.closing && this.overPage.has(step.closing)) step.closing.close();
  }

  private change(write: () => void): void {
    if (this.returning) this.returning.later.push(write);
    else write();
  }

  private report(url: URL, position: number): void {
    this.note(url, position);
    this.listener(this.reported);
  }

  private note(url: URL, position: number): void {
    this.reported = this.addresses[position] = withSlash(url.hash.slice(1));
    this.reportedAt = position;
  }
}
