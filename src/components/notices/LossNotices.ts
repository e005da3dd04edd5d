import { Broadcast } from '~/kernel/base/Broadcast';
import { type NoticeVariant, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { sameUser } from '~/server/session/sameUser';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { Notify } from './Notify';

interface LossNotice {
  variant: NoticeVariant;
  text: string;
}

/** The place at which `DraftStorage` keeps them. */
const UNREAD = 'unread notices';

let work: Promise<unknown> = Promise.resolve();

const read = async () => JSON.parse((await DraftStorage.read(UNREAD)) || '[]') as LossNotice[];

/** Removes the notice with this text from those that return, or puts a new one in its place. */
function replace(text: string, ...added: LossNotice[]): void {
  const isSameUser = sameUser();
  // One after the other: each builds on what the former has stored.
  work = work.then(async () => {
    const unread = [...(await read()).filter((other) => other.text !== text), ...added];
    if (isSameUser()) await DraftStorage.save(UNREAD, unread.length ? JSON.stringify(unread) : '');
  });
}

const show = ({ variant, text }: LossNotice) =>
  Notify[variant](text, { ...UNTIL_CLOSED, onClose: () => replace(text) });

/** The notices of losses. They return at the user's next login or start, until he has closed them. */
export const LossNotices = {
  install(): void {
    Broadcast.on(CalverinEvents.onLogout, () => Notify.close(UNTIL_CLOSED.about));
    Broadcast.on(CalverinEvents.onLogin, async () => {
      const isSameUser = sameUser();
      const unread = await read();
      if (isSameUser()) unread.forEach(show);
    });
  },

  add(variant: NoticeVariant, key: string): void {
    const notice = { variant, text: translate.getTranslate(key) };
    replace(notice.text, notice);
    show(notice);
  },
};
