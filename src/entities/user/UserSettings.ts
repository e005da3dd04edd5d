import type { UserAuthenticatorType } from './UserAuthenticatorType';
import { UserNotifyType } from './UserNotifyType';

export interface UserSettings {
  emailNotify: boolean;
  /** Whether the app may record the user's position. */
  geolocation: boolean;
  notifyType: UserNotifyType;
  pushNotify: boolean;
  tfaType: UserAuthenticatorType;
}

export const defaultUserSettings: Readonly<UserSettings> = {
  emailNotify: true,
  geolocation: true,
  notifyType: UserNotifyType.IMPORTANT,
  pushNotify: true,
  tfaType: 'email',
};
