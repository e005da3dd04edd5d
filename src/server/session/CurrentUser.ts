import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { endSession } from '~/kernel/ports/endSession';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { localStore } from '~/kernel/storage/localStore';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { clone } from '~/kernel/values/objects/clone';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { CurrentUserMigration } from './CurrentUserMigration';
import { parseToken, type TokenClaims } from './parseToken';

interface UserFields {
  id?: string;
  email?: string;
  name?: string;
  avatar?: string;
  organizationId?: string;
  lang?: string;
  settings?: Record<string, unknown>;
  /** The server's user record carries more, which other rooms read. */
  [field: string]: unknown;
}

/** The user record as the login returned it. */
export interface UserRecord extends UserFields {
  accessToken?: string;
  /** Tokens of a single sign-on login. */
  keycloakAccessToken?: string;
  keycloakRefreshToken?: string;
}

/** The user as hooks, reports and queries of the server see it: with the claims of the tokens, never the tokens. */
export interface UserWithClaims extends UserFields {
  accessToken: TokenClaims;
  keycloakAccessToken?: TokenClaims;
}

const USER_LS_NAME = 'user';

/**
 * Holds the logged-in user. The stored record is the session: it survives a restart and is not verified with the
 * server.
 */
export class CurrentUserClass {
  private currentUser: UserRecord | null = null;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly key = USER_LS_NAME,
    private readonly reporter: Pick<typeof ErrorReporterModule, 'setUser' | 'dropUser'> = ErrorReporterModule,
  ) {}

  /** Reads the stored user. The configuration must be applied first, because it selects the store. */
  install(): void {
    CurrentUserMigration.migrateCurrentUser(this.key);
    this.currentUser = this.readStored();
    if (this.currentUser) this.reporter.setUser(this.currentUser.email);
    this.bus.on(UserEntriesEvents.onUserUpdated, (user) => {
      if (user.id && this.itsMe(user.id)) this.updateUserFields(user);
    });
    const follow = () => {
      if (this.currentUser) this.followOtherWindow(this.currentUser);
    };
    localStore.on(({ key }) => {
      if (key === this.key) follow();
    });
    // A page that the browser has kept for its back button has heard of nothing meanwhile, and would still be the
    // former user's.
    window.addEventListener('pageshow', ({ persisted }) => {
      if (persisted) follow();
    });
    // Without this, a question about unsent work could keep the former user's page open. The browser calls the
    // listeners of this event in the order of their registration, so this one must be the first.
    window.addEventListener('beforeunload', (event) => {
      if (this.currentUser && this.readStored()?.id !== this.currentUser.id) event.stopImmediatePropagation();
    });
  }

  isLoggedIn(): boolean {
    return this.isUserCorrect(this.currentUser);
  }

  isUserCorrect(user?: UserRecord | null): boolean {
    return Boolean(user?.accessToken);
  }

  getToken(): string {
    return this.currentUser?.accessToken ?? '';
  }

  setUser(user: UserRecord): void {
    this.currentUser = user;
    this.store();
    this.reporter.setUser(user.email);
  }

  /** The record itself, not a copy. */
  getCurrentUser(): UserRecord | null {
    return this.currentUser;
  }

  getCurrentUserWithParsedToken(): UserWithClaims | null {
    if (!this.currentUser) return null;
    // The refresh token is left out: no caller needs it, and this copy ends up in web addresses.
    const { accessToken, keycloakAccessToken, keycloakRefreshToken: _, ...fields } = this.currentUser;
    return {
      ...clone<UserFields>(fields),
      accessToken: parseToken(accessToken ?? ''),
      ...(keycloakAccessToken && { keycloakAccessToken: parseToken(keycloakAccessToken) }),
    };
  }

  getUserId(): string | null {
    return this.currentUser?.id ?? null;
  }

  itsMe(id: string | null | undefined): boolean {
    return id === this.getUserId();
  }

  /** Merges changed fields into the user. `settings` is merged key by key. */
  updateUserFields({ settings, ...fields }: { settings?: object | null; [field: string]: unknown }): void {
    if (!this.currentUser) return;
    Object.assign(this.currentUser, fields);
    if (settings) Object.assign((this.currentUser.settings ??= {}), settings);
    this.store();
  }

  getUserEmail(): string | null {
    return this.currentUser?.email ?? null;
  }

  getUserSettings(): Record<string, unknown> {
    return this.currentUser?.settings ?? {};
  }

  getCurrentLanguage(): string | null {
    return this.currentUser?.lang ?? null;
  }

  dropUser(): void {
    const [used, other] = this.stores();
    // If nobody is logged in here, a stored user has logged in through another window and must stay.
    if (this.currentUser) used.remove(this.key);
    other.remove(this.key);
    this.currentUser = null;
    this.reporter.dropUser();
  }

  /**
   * The windows of a browser share one login. Adopts a renewed token, and reloads after a change of user. After a
   * logout the page stays: what is being written or uploaded in it waits for the user's next login.
   */
  private followOtherWindow(user: UserRecord): void {
    const stored = this.readStored();
    if (stored && stored.id === user.id) Object.assign(user, stored);
    else if (stored) location.reload();
    else endSession(true);
  }

  private readStored(): UserRecord | null {
    const stored = this.stores()[0](this.key);
    if (stored === null || isPlainObject(stored)) return stored;
    CommonLogger.error('the stored user is damaged and ignored');
    return null;
  }

  private store(): void {
    const [used, other] = this.stores();
    used(this.key, this.currentUser);
    other.remove(this.key);
  }

  /** The store in use and the other one. An organisation's configuration may change the choice at any time. */
  private stores() {
    const isSessionOnly = !platform.isNative && AppConfig.features?.sessionStorage;
    return isSessionOnly ? ([sessionStore, localStore] as const) : ([localStore, sessionStore] as const);
  }
}

/** The user of the running app. */
export const CurrentUser = new CurrentUserClass();
