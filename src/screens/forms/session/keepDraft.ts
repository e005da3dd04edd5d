import { platform } from '~/kernel/base/platform';
import type { Release } from '~/kernel/base/Release';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { translate } from '~/i18n/translate';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { labelOf } from '~/data/queue/labelOf';
import { withTexts } from '~/data/queue/withTexts';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { keepWriting, RETURNED } from '~/components/drafts/keepWriting';
import type { Edits, FormSession } from './FormSession';
import type { ScriptedItem } from './ScriptedItem';
import { words } from './words';

/** A file that is still being sent has no address yet. */
const hasUnsentFile = (value: unknown): boolean =>
  value instanceof Object &&
  (('originalFileName' in value && 'url' in value && !value.url) || Object.values(value).some(hasUnsentFile));

/**
 * The phone may end the app in the middle of a long form, as when its camera is open, and a long pause the session. The
 * next opening goes on there.
 */
export const keepDraft = <Item extends ScriptedItem>(place: string, session: FormSession<Item>): Release =>
  keepWriting(place, {
    getText: () => (session.hasChanges ? JSON.stringify(session.edits) : ''),
    restore(text) {
      const edits = JSON.parse(text) as Edits;
      session.restore(edits);
      // A browser ends the uploads together with the page.
      const lacksFiles = !platform.isNative && hasUnsentFile(edits.latter);
      const notice = lacksFiles ? 'formInstance.restoredWithoutFiles' : 'formInstance.restored';
      if (session.hasChanges) notify('info', words.text(notice), RETURNED);
    },
  });

/** Says with `missing` that the item is gone, and what its user had typed there before the phone has ended the app. */
export async function tellMissing(place: string, missing: string): Promise<void> {
  // A phone that is offline may only lack the item: colleagues have made it since, or the phone has lost its latest
  // storage.
  const isGone = OnlineCheck.isAnswering();
  const text = await DraftStorage.read(place);
  if (text) {
    const { former, latter } = JSON.parse(text) as Edits;
    const notice = [translate.getTranslate(missing), escapeHtml(labelOf(former))].filter(Boolean).join(': ');
    notify('warning', withTexts(notice, { data: latter.data }, former.data), UNTIL_CLOSED);
    // It would count as unsent work at each logout.
    if (isGone) await DraftStorage.save(place, '');
  } else if (isGone) notify('info', missing);
  else notify('error', 'system.checkServConn');
}
