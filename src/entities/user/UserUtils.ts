import { readTogether } from '~/kernel/async/readTogether';
import { AppConfig } from '~/kernel/config/AppConfig';
import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { translate } from '~/i18n/translate';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AvatarImageSize } from './AvatarImageSize';
import { getShownName } from './getShownName';
import type { User } from './User';
import { UserCollection } from './UserCollection';

const AVATAR_DELAY_MS = 10;

type Id = string | null | undefined;

/** A list of people asks for the organisations of all, which may be dozens. */
const readOrganization = readTogether((ids) =>
  DomainContextProvider.queryByType(ObjectType.ORGANIZATION).getByIds(ids, { includeArchived: true }),
);

/** Names, avatars and states of users, mostly from `UserCollection`. */
export const UserUtils = {
  getCurrentUser: () => CurrentUser.getCurrentUser(),
  getUserById: (id: Id): User | undefined => UserCollection.getUserById(id),

  /** Loads the users that are not cached yet. */
  async getUsersByIds(ids: readonly string[], options?: ReadOptions): Promise<User[]> {
    const [known, missing] = UserCollection.getUsersByIds(ids);
    if (!missing.length) return known;
    const userId = CurrentUser.getUserId();
    const read = await DomainContextProvider.queryByType(ObjectType.USER).getByIds(missing, options);
    if (CurrentUser.itsMe(userId)) UserCollection.addUsers(read);
    return [...known, ...read];
  },

  getUserDisplayName: (id: Id): EscapedHtml => UserUtils.getUserDisplayNameByUser(id, UserCollection.getUserById(id)),

  /** "Me" for the current user. */
  getUserDisplayNameByUser(id: Id, user?: User | null): EscapedHtml {
    const shownId = user?.id ?? id;
    if (shownId && CurrentUser.itsMe(shownId)) return escapeHtml(UserUtils.getTranslationIAm());
    return user?.escapedName ?? escapeHtml('');
  },

  /** Like `getUserDisplayName`, as plain text: for components, dialogs and searches. */
  getUserRawName(id: Id): string {
    if (id && CurrentUser.itsMe(id)) return UserUtils.getTranslationIAm();
    return getShownName(UserCollection.getUserById(id));
  },

  getTranslationIAm: (): string => translate.getTranslate('project.remarks.iAm'),

  /** Empty when the user is not known or has no picture. */
  getDefaultAvatarPath(userId: Id, size: AvatarImageSize = AvatarImageSize.Small): string {
    const avatar = UserCollection.getUserById(userId)?.avatar;
    return avatar ? UserUtils.getFullAvatarPath(avatar, size) : '';
  },

  getAvatarPath(
    { avatar }: Pick<User, 'avatar'>,
    callback: (path: string) => void,
    size: AvatarImageSize = AvatarImageSize.Small,
  ): void {
    setTimeout(() => callback(avatar ? UserUtils.getFullAvatarPath(avatar, size) : ''), AVATAR_DELAY_MS);
  },

  getFullAvatarPath: (path: string, size: AvatarImageSize): string =>
    `${AppConfig.server.storageUrl}${path && UserUtils.ensureSlashes(path)}${size}`,

  ensureSlashes: (path: string): string => path.replace(/^(?!\/)/, '/').replace(/(?<!\/)$/, '/'),

  isDeleted: (entity?: { archivedDate?: number } | null): boolean => Boolean(entity?.archivedDate),
  isUserDeleted: (id: Id): boolean => UserUtils.isDeleted(UserCollection.getUserById(id)),

  async isUserOrgDeleted(id: Id): Promise<boolean> {
    const organizationId = UserCollection.getUserById(id)?.organizationId;
    return Boolean(organizationId) && UserUtils.isDeleted(await readOrganization(organizationId!));
  },
};
