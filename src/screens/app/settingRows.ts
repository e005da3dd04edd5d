import { CAMERA_SIZE, CameraClass } from '~/kernel/device/CameraClass';
import { notify } from '~/kernel/ports/notify';
import { LanguageSwitcher } from '~/i18n/LanguageSwitcher';
import { translate } from '~/i18n/translate';
import { tryAction } from '~/server/rest/failures/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { sameUser } from '~/server/session/sameUser';
import { UserNotifyType } from '~/entities/user/UserNotifyType';
import { AppStore } from '~/offline-store/store/AppStore';
import { StoreMode } from '~/vocabulary/StoreMode';
import { PushCommandRegistry } from '../login/PushCommandRegistry';
import { saveMySettings } from './saveMySettings';
import { saveMyUser } from './saveMyUser';

/** A row is redrawn from `isOn` after every change, so a failed change needs no undoing. */
interface SettingRow {
  isOn(): boolean;
  /** Shows its own failure. */
  change(isOn: boolean): Promise<unknown> | void;
}

const toggle = (name: 'pushNotify' | 'emailNotify' | 'geolocation') => ({
  // On until the user turns it off, also if the server has sent no settings.
  isOn: () => CurrentUser.getUserSettings()[name] !== false,
  change: (isOn: boolean) => saveMySettings({ [name]: isOn }),
});

const noticeType = (notifyType: UserNotifyType): SettingRow => ({
  isOn: () =>
    (CurrentUser.getUserSettings().notifyType === UserNotifyType.IMPORTANT) ===
    (notifyType === UserNotifyType.IMPORTANT),
  change: () => saveMySettings({ notifyType }),
});

const photoSize = (size: number): SettingRow => ({
  isOn: () => (CameraClass.targetSize() === CAMERA_SIZE.minimum) === (size === CAMERA_SIZE.minimum),
  change: () => void CameraClass.targetSize(size),
});

const language = (lang: string): SettingRow => ({
  isOn: () => (CurrentUser.getCurrentLanguage() ?? translate.getCurrLang()) === lang,
  async change() {
    const isSameUser = sameUser();
    if (!(await tryAction(() => saveMyUser({ lang }), 'system.checkServConn')) || !isSameUser()) return;
    CurrentUser.updateUserFields({ lang });
    LanguageSwitcher.setLang(lang);
  },
});

const push = toggle('pushNotify');

/** What each row of the settings page shows and does, by its type. */
export const settingRows: Readonly<Record<string, SettingRow>> = {
  'enable-push': {
    ...push,
    async change(isOn) {
      PushCommandRegistry.setSubscription(isOn);
      if (!(await push.change(isOn))) PushCommandRegistry.setSubscription(push.isOn());
    },
  },
  'enable-email': toggle('emailNotify'),
  'all-notify': noticeType(UserNotifyType.ALL),
  'important-only-notify': noticeType(UserNotifyType.IMPORTANT),
  'show-archived': {
    isOn: () => AppStore.isRestoreMode(),
    change(isOn) {
      // The archive is on the server only.
      if (!OnlineCheck.isOnline()) notify('error', 'system.checkServConn');
      AppStore.setMode(isOn && OnlineCheck.isOnline() ? StoreMode.RESTORE : StoreMode.MAIN);
    },
  },
  'enable-geolocation': toggle('geolocation'),
  'photo-original': photoSize(CAMERA_SIZE.none),
  'photo-minimum': photoSize(CAMERA_SIZE.minimum),
  'language-en': language('en'),
  'language-ru': language('ru'),
  'language-he': language('he'),
};
