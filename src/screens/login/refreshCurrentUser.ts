import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { LanguageSwitcher } from '~/i18n/LanguageSwitcher';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OpenSession } from '~/server/session/OpenSession';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { SignOnEvents } from '~/vocabulary/events/SignOnEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

const logger = makeLogger('refresh-current-user');

/** A menu that a phone's user can swipe open stays in the page while it is closed. */
const OPEN_DIALOG = '[role=dialog]:not(.MuiModal-hidden *)';
/** Whether the user has typed anything since the login. */
let hasTyped = false;

/**
 * Another language draws the pages anew, without the dialogs and texts on them. If there are any, it waits for the next
 * start.
 */
function speakLanguage(): void {
  const language = CurrentUser.getCurrentLanguage();
  if (!language) return;
  if (hasTyped || document.querySelector(OPEN_DIALOG)) LanguageSwitcher.remember(language);
  else LanguageSwitcher.setLang(language);
}

/** Loads the user's fields that single sign-on does not send: the name, the language, the settings. */
export async function refreshCurrentUser(id: string): Promise<void> {
  try {
    await awaitStartContexts();
    const user = await DomainContextProvider.queryByType(ObjectType.USER).getById(id);
    if (!user || !CurrentUser.itsMe(id)) return;
    CurrentUser.updateUserFields(EntityMapper.toPlainObject(user));
    Broadcast.trig(SignOnEvents.onUserRead);
    speakLanguage();
  } catch (failure) {
    logger.error('the user could not be read', failure);
  }
}

/** Repeats a read that has failed after the sign-on: such a user has no e-mail address. */
export function completeCurrentUser(bus = Broadcast, refresh = refreshCurrentUser): void {
  const complete = () => {
    const user = CurrentUser.getCurrentUser();
    if (OpenSession.isOpen() && user?.id && !user.email) void refresh(user.id);
  };
  addEventListener('input', () => void (hasTyped = true), true);
  bus.on(CalverinEvents.onLogin, ({ appStarted }) => {
    hasTyped = false;
    if (appStarted) complete();
  });
  bus.on(OnlineCheckEvents.online, complete);
}
