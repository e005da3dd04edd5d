import { readTogether } from '~/kernel/async/readTogether';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { EventBus } from '~/kernel/base/EventBus';
import { platform } from '~/kernel/base/platform';
import { debounce } from '~/kernel/values/debounce';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { Query } from '~/data/core/specification/Query';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OrganizationEvents } from '~/vocabulary/events/entities/OrganizationEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { isItemChanges, type ItemChanges } from '~/vocabulary/payloads';
import type { User } from './User';

const ARCHIVED_TOO = { includeArchived: true };
/** By these, the scripts of forms decide what a user may do. */
const PLACE_IN_COMPANY = ['name', 'position', 'organization', 'organizationId'] as const;

/** Every user of the organisation, archived ones included, so that names and pictures are at hand everywhere. */
export class UserCollectionClass {
  /** Replaced, not cleared, at logout: a response that arrives later then lands in the old map. */
  private users = new Map<string, User>();
  /** Whom events have changed. The long list of all users may have been asked for earlier, and is then older. */
  private readonly changed = new Set<string>();
  private readonly load = debounce(() => void this.whenLoaded());
  private loading: Promise<boolean> | undefined;
  /** Reads people together: hundreds may be imported or archived at once. */
  private readUser = this.makeReader();

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly getQuery: () => Pick<Query<User>, 'getAll' | 'getByIds'> = () =>
      DomainContextProvider.queryByType(ObjectType.USER),
    private readonly user: Pick<typeof CurrentUser, 'isLoggedIn' | 'getCurrentUser'> = CurrentUser,
  ) {}

  /** Runs when the contexts are built, which may be after the login. */
  install(): void {
    if (this.user.isLoggedIn()) this.load();
    this.bus
      .on(CalverinEvents.onLogin, () => {
        this.loading = undefined;
        this.load();
      })
      .on(CalverinEvents.onLogout, () => this.cleanUsers())
      .on(UserEntriesEvents.onUserUpdated, (changes) => {
        if (changes.id) void this.updateUser(changes.id, changes);
      })
      .on(UserEntriesEvents.onUserDeleted, (removed) => void this.updateByMap(removed))
      .on(OrganizationEvents.onUpdated, (update) => {
        if (isItemChanges(update)) this.updateUserByOrganizationChanges(update);
      });
  }

  /** Resolves with whether all users are known. If they could not be read, the next call reads them again. */
  async whenLoaded(): Promise<boolean> {
    const loading = (this.loading ??= this.readAll());
    const isLoaded = await loading;
    if (!isLoaded && this.loading === loading) this.loading = undefined;
    return isLoaded;
  }

  /** Waits until all users are known. Unlike `whenLoaded`, rejects if they could not be read. */
  async readUnarchivedUsers(): Promise<User[]> {
    // The second request tells why the first one has failed.
    return (await this.whenLoaded()) ? this.getUnarchivedUsers() : this.getQuery().getAll();
  }

  getUsers(): User[] {
    return [...this.users.values()];
  }

  getUnarchivedUsers(): User[] {
    return this.getUsersByPredicate(({ archivedDate }) => !archivedDate);
  }

  /** Never asks the server. */
  getUserById(id: string | null | undefined): User | undefined {
    return this.users.get(id ?? '');
  }

  getUsersByPredicate(test: (user: User) => boolean): User[] {
    return this.getUsers().filter(test);
  }

  /** The known users in the order of the ids, and the ids of the others. */
  getUsersByIds(ids: readonly string[]): [users: User[], missing: string[]] {
    return [ids.flatMap((id) => this.users.get(id) ?? []), ids.filter((id) => !this.users.has(id))];
  }

  addUsers(users?: readonly User[] | null): void {
    for (const user of users ?? []) this.users.set(user.id, user);
  }

  /** Merges changes into a user, `settings` key by key. Loads the user if not cached yet. */
  async updateUser(id: string, changes: Partial<ItemChanges<'user'>>): Promise<void> {
    const user = this.users.get(id);
    this.changed.add(id);
    if (!user) {
      await this.readUsers([id]);
      return;
    }
    if (changes.restoredDate) user.archivedDate = undefined;
    const settings = changes.settings && { ...user.settings, ...changes.settings };
    EntityMapper.updateFields(user, { ...changes, settings });
  }

  /** Reloads removed users, so that archived ones stay in the collection. */
  async updateByMap(removed: Readonly<Record<string, unknown>> | null | undefined): Promise<void> {
    const ids = Object.keys(removed ?? {});
    if (!(await this.readUsers(ids))) return;
    for (const id of ids) this.changed.add(id);
    this.bus.trig(UserEntriesEvents.onUserAfterDeleted);
  }

  cleanUsers(): void {
    this.load.stop();
    this.loading = undefined;
    this.users = new Map();
    this.readUser = this.makeReader();
    this.changed.clear();
  }

  updateUserByOrganizationChanges({ id, name }: ItemChanges<'organization'>): void {
    if (!name) return;
    for (const user of this.users.values()) if (user.organizationId === id) user.organization = name;
    const me = this.user.getCurrentUser();
    const isMine = me?.organizationId === id;
    // Without an id, the event only makes the screens redraw.
    this.bus.trig(UserEntriesEvents.onUserUpdated, isMine ? { id: me.id, organization: name } : {});
  }

  private async readAll(): Promise<boolean> {
    const isLoaded = await this.read(async (query) => {
      const all = await query.getAll(ARCHIVED_TOO);
      return all.filter(({ id }) => !this.changed.has(id) || !this.users.has(id));
    });
    if (isLoaded && !platform.isNative) this.catchUpWithMe();
    return isLoaded;
  }

  /** A browser hears of no change while it is closed, perhaps for weeks. A phone hears of all later. */
  private catchUpWithMe(): void {
    const me = this.user.getCurrentUser();
    const read = me?.id && !this.changed.has(me.id) && this.users.get(me.id);
    if (!read) return;
    const changes = PLACE_IN_COMPANY.filter((field) => read[field] !== undefined && read[field] !== me[field]);
    if (!changes.length) return;
    const fields = Object.fromEntries(changes.map((field) => [field, read[field]]));
    this.bus.trig(UserEntriesEvents.onUserUpdated, { id: read.id, ...fields });
  }

  private makeReader() {
    const { users } = this;
    // The request is sent a moment later. By then the user may have logged out.
    return readTogether(async (ids) => (users === this.users ? this.getQuery().getByIds(ids, ARCHIVED_TOO) : []));
  }

  private readUsers(ids: readonly string[]): Promise<boolean> {
    return this.read(async () => (await Promise.all(ids.map(this.readUser))).filter((user) => user !== undefined));
  }

  private async read(ask: (query: ReturnType<typeof this.getQuery>) => Promise<User[]>): Promise<boolean> {
    const { users } = this;
    try {
      for (const user of await ask(this.getQuery())) users.set(user.id, user);
      return users === this.users;
    } catch (error) {
      CommonLogger.error('users could not be read', error);
      return false;
    }
  }
}

export const UserCollection = new UserCollectionClass();
