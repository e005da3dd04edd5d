import { platform } from '~/kernel/base/platform';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { keepOnPhone, RETURNED } from '~/components/drafts/keepOnPhone';
import type { Edits, FormSession } from './FormSession';
import type { ScriptedItem } from './ScriptedItem';
import { words } from './words';

/** A file that is still being sent has no address yet. */
const hasUnsentFile = (value: unknown): boolean =>
  value instanceof Object &&
  (('originalFileName' in value && 'url' in value && !value.url) || Object.values(value).some(hasUnsentFile));

/**
 * The phone may end the app in the middle of a long form, as when its camera is open, and a long pause the session. The next opening goes on
 * there.
 */
export const keepDraft = <Item extends ScriptedItem>(place: string, session: FormSession<Item>): Release =>
  keepOnPhone(place, {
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
