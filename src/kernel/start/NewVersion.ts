import { makeLogger } from '../base/makeLogger';
import { ConfirmPlugin } from '../device/ConfirmPlugin';
import { notify } from '../ports/notify';
import { sessionStore } from '../storage/sessionStore';

const PATIENCE_MS = 5000;
const LOADED = 'loaded-version';

const logger = makeLogger('new-version');

const scriptsOf = (page: Document): (string | null)[] =>
  Array.from(page.querySelectorAll('script[type=module][src]'), (script) => script.getAttribute('src'));

/** The page as the server has it now. */
const readPage = async (): Promise<string> => {
  const answer = await fetch(location.href, { cache: 'no-store', signal: AbortSignal.timeout(PATIENCE_MS) });
  return answer.text();
};

/**
 * After an update the server may lack files that an open page has not loaded yet. Offers to load the new version then.
 */
export class NewVersionClass {
  private offer = Promise.resolve(false);
  /** The user is asked once at each address: the download of a screen is repeated until it succeeds. */
  private askedAt: string | undefined;
  /** Read at the start: a reload may also be called off, when the browser asks about unsent photos. */
  private readonly loaded = sessionStore(LOADED);

  constructor(
    private readonly read = readPage,
    private readonly ask = (onYes: () => void): void => ConfirmPlugin.confirm('{{new-version}}', onYes),
    private readonly reload = (): void => location.reload(),
  ) {}

  install(): void {
    addEventListener('vite:preloadError', () => void this.follow());
  }

  /** Resolves to whether the user was asked to load a new version. */
  follow(): Promise<boolean> {
    this.offer = this.offer.then(() => this.offerIfNew());
    return this.offer;
  }

  /** Call it when a module could not be loaded: says so, unless the user is offered a new version. */
  async tellMissing(): Promise<void> {
    if (!(await this.offer)) notify('error', 'system.checkServConn');
  }

  private async offerIfNew(): Promise<boolean> {
    if (this.askedAt === location.hash) return true;
    try {
      const page = new DOMParser().parseFromString(await this.read(), 'text/html');
      const running = scriptsOf(document);
      const script = scriptsOf(page).find((each) => !running.includes(each));
      // If loading it has not helped, the new version is incomplete.
      if (!script || this.loaded === script) return false;
      this.askedAt = location.hash;
      this.ask(() => {
        sessionStore(LOADED, script);
        this.reload();
      });
      return true;
    } catch (failure) {
      logger.warn('the current version cannot be read', String(failure));
      return false;
    }
  }
}

export const NewVersion = new NewVersionClass();
