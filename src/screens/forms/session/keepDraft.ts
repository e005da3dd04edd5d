import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { keepOnPhone, RETURNED } from '~/components/drafts/keepOnPhone';
import type { Edits, FormSession } from './FormSession';
import type { ScriptedItem } from './ScriptedItem';
import { words } from './words';

/**
 * The phone may end the app in the middle of a long form, as when its camera is open, and a long pause the session. The next opening goes on
 * there.
 */
export const keepDraft = <Item extends ScriptedItem>(place: string, session: FormSession<Item>): Release =>
  keepOnPhone(place, {
    getText: () => (session.hasChanges ? JSON.stringify(session.edits) : ''),
    restore(text) {
      session.restore(JSON.parse(text) as Edits);
      if (session.hasChanges) notify('info', words.text('formInstance.restored'), RETURNED);
    },
  });
