/** The part of an address that the router works with: what follows "#". */
export interface AddressHistory {
  read(): string;
  /** Adds an entry and calls the listener synchronously. Does nothing if `address` is the current one. */
  write(address: string): void;
  /** Changes the address of the current entry, without calling the listener. */
  replace(address: string): void;
  /** Moves through the history. The listener is called asynchronously, as when the user navigates. */
  go(steps: number): void;
  /** The index of the current entry among the entries of this app. */
  position(): number;
  isFresh(): boolean;
  baseUrl(): string;
  listen(listener: (address: string) => void): void;
}

const readFragment = () => location.hash.slice(1);
const withSlash = (text: string) => (text.startsWith('/') ? text : `/${text}`);

function toUrl(address: string): URL {
  const page = location.href.split('#')[0]!;
  const path = withSlash(address);
  return new URL(path === '/' ? page : `${page}#${path}`);
}

/** Keeps the address in the web view's history, so that the back button works inside the app. */
export class HashHistory implements AddressHistory {
  private listener: (address: string) => void = () => {};
  private reported = this.read();

  read(): string {
    return withSlash(readFragment());
  }

  write(address: string): void {
    const url = toUrl(address);
    if (withSlash(url.hash.slice(1)) === this.read()) return;
    history.pushState({ position: this.position() + 1 }, '', url);
    this.report();
  }

  replace(address: string): void {
    history.replaceState(history.state, '', toUrl(address));
    this.reported = this.read();
  }

  go(steps: number): void {
    history.go(steps);
  }

  position(): number {
    return (history.state as { position?: number } | null)?.position ?? 0;
  }

  isFresh(): boolean {
    return history.length <= 1;
  }

  baseUrl(): string {
    return location.href.split('#')[0]!.replace(/\/$/, '');
  }

  listen(listener: (address: string) => void): void {
    this.listener = listener;
    // One step raises both `popstate` and `hashchange`.
    const follow = () => {
      if (this.read() !== this.reported) this.report();
    };
    addEventListener('popstate', follow);
    addEventListener('hashchange', follow);
  }

  private report(): void {
    this.reported = this.read();
    this.listener(this.reported);
  }
}
