import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { clearObject } from '~/kernel/values/objects/clearObject';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OfflineUserRecord, type OlderUser } from '../records/OfflineUserRecord';
import { UsersHelper } from '../records/UsersHelper';
import type { StoreItem } from '../storage/StoreItem';
import type { PullData } from '../store/pulls/PullData';
import { takeUpdates } from '../store/pulls/takeUpdates';
import { AbstractCollection } from './AbstractCollection';

type UserOrId = OlderUser | string | null | undefined;
type OnAddress = (address: string) => void;

const { SIZE_100, SIZE_400 } = OfflineUserRecord;
/** Callers expect the callback after they have drawn their row. */
const AVATAR_AFTER_MS = 10;

const logger = makeLogger('user-collection');

/** The users that the data refers to. Deleted users stay, because tasks still show their names. */
export class OfflineUserCollectionClass extends AbstractCollection<OlderUser> {
  readonly SIZE_100 = SIZE_100;
  readonly SIZE_400 = SIZE_400;
  private readonly addresses = UsersHelper.getAvatarChangeMap();

  constructor(
    bus = Broadcast,
    private readonly session: Pick<typeof CurrentUser, 'getCurrentUser'> = CurrentUser,
  ) {
    const createStructure = (record: StoreItem) => OfflineUserRecord.createNewItem(record);
    super({ name: 'users', kind: ObjectType.USER, load: 'users', priority: 8, max: 50, createStructure }, bus);
  }

  /** The current user is always among them. */
  override setNewList(records: readonly StoreItem[]): void {
    const user = this.session.getCurrentUser();
    const id = (user?.userId ?? user?.id) as string | undefined;
    super.setNewList(id ? [{ ...user, id }, ...records] : records);
  }

  override clearCollection(): void {
    super.clearCollection();
    clearObject(this.addresses);
  }

  cleanUsers(): void {
    this.clearCollection();
  }

  override processData(record: PullData): void {
    this.pushUser(takeUpdates(record));
  }

  pushUser(records: StoreItem | readonly StoreItem[] | undefined): void {
    const users = [records ?? []].flat().filter(({ id }) => id);
    const newPictures = users.filter(({ avatar }) => avatar).flatMap(({ id }) => [id + SIZE_100, id + SIZE_400]);
    for (const key of newPictures) this.addresses[key] &&= false;
    this.pushNewItems(users);
  }

  getUser(id: string | null | undefined): OlderUser | undefined {
    const user = this.getItemById(id);
    if (id && !user) logger.warn(`user not found "${id}"`);
    return user;
  }

  getAllUsers(): OlderUser[] {
    return [...this.items];
  }

  walkInUsers(visit: (user: OlderUser) => unknown): void {
    for (const user of this.items) visit(user);
  }

  isDeleted(user: UserOrId): boolean {
    return Boolean(this.find(user)?.archivedDate);
  }

  async isUserOrgDeleted(user: UserOrId): Promise<boolean> {
    const id = this.find(user)?.organizationId;
    if (!id) return false;
    return Boolean((await DomainContextProvider.queryByType(ObjectType.ORGANIZATION).getById(id))?.archivedDate);
  }

  getDefaultAvatarPath(user: UserOrId): string {
    return addressOf(this.find(user), SIZE_100);
  }

  /** The address changes only when the picture does, so that the browser can cache it. */
  getAvatarPath(id: string, ...rest: [size: number | undefined, callback: OnAddress] | [callback: OnAddress]): void {
    const [size = SIZE_100, callback] = rest.length === 1 ? [undefined, rest[0]] : rest;
    setTimeout(() => callback(this.rememberAddress(id, size)), AVATAR_AFTER_MS);
  }

  private rememberAddress(id: string, size: number): string {
    const user = this.getItemById(id);
    if (!user) return '';
    const key = id + size;
    const address = user.avatar ? this.addresses[key] || `${addressOf(user, size)}?${Date.now()}` : '';
    this.addresses[key] = address || false;
    if (address) user.thumbnail = address;
    return address;
  }

  private find(user: UserOrId): OlderUser | undefined {
    return typeof user === 'string' ? this.getUser(user) : (user ?? undefined);
  }
}

function addressOf(user: OlderUser | undefined, size: number): string {
  if (!user?.avatar) return '';
  return `${AppConfig.server.storageUrl}/${String(user.avatar).replace(/^\/|\/$/g, '')}/${size}`;
}

export const OfflineUserCollection = new OfflineUserCollectionClass();
