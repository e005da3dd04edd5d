import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { escapeField } from './escapeField';
import { pickFields } from './pickFields';
import { UsersHelper } from './UsersHelper';

export interface OlderUser extends StoreItem {
  name?: string;
  email?: string;
  escapedName?: EscapedHtml;
  organizationId?: string;
  /** The picture's path in the storage, or true if the server only says that there is one. */
  avatar?: string | true | null;
  thumbnail?: string | false;
}

/** An allow list, because the session's user record also holds tokens. */
const FIELDS = [
  ...['email', 'lang', 'name', 'organization', 'organizationId', 'registerDate', 'phone'],
  ...['position', 'nameForReport', 'positionForReport', 'archivedDate'],
];
const SETTINGS = ['emailNotify', 'pushNotify', 'notifyType', 'geolocation', 'tfaType'];

export const OfflineUserRecord = {
  SIZE_100: 100,
  SIZE_400: 400,

  defaultKey: (id: string) => `${id}${OfflineUserRecord.SIZE_100}`,

  createNewItem(record: StoreItem): OlderUser {
    const { id, type, name, email, avatar, settings } = record;
    return {
      ...pickFields(record, FIELDS),
      id,
      type: type ?? ObjectType.USER,
      escapedName: escapeField(name || email),
      avatar: avatar === 1 || avatar === '1' ? true : (avatar as OlderUser['avatar']),
      thumbnail: UsersHelper.getAvatarChangeMap()[OfflineUserRecord.defaultKey(id)],
      ...(settings ? { settings: pickFields(settings, SETTINGS) } : {}),
    };
  },
};
