import { platform } from '~/kernel/base/platform';
import type { Release } from '~/kernel/base/Release';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { findMembers, type FormField } from '~/data/queue/merging/FormField';
import { keepOnPhone, RETURNED } from '~/components/drafts/keepOnPhone';
import type { Edits, FormSession } from './FormSession';
import type { ScriptedItem } from './ScriptedItem';
import { words } from './words';

/** A file that is still being sent has no address yet. */
const hasUnsentFile = (value: unknown): boolean =>
  value instanceof Object &&
  (('originalFileName' in value && 'url' in value && !value.url) || Object.values(value).some(hasUnsentFile));

/** Returns what the user has typed, with the names of the fields. */
function findTyped(field: FormField | null | undefined, former: unknown, latter: unknown): string[] {
  if (latter instanceof Object) {
    const findMember = (name: string) => (Array.isArray(latter) ? field?.items : findMembers(field ?? {}, name)[0]);
    return Object.entries(latter).flatMap(([name, value]) =>
      findTyped(findMember(name), (Object(former) as Readonly<Record<string, unknown>>)[name], value),
    );
  }
  const isTyped = ['text', 'textarea', 'number'].includes(field?.type ?? '');
  return isTyped && latter !== former ? [escapeHtml(`${field!.title ?? ''}: ${String(latter)}`)] : [];
}

/**
 * The phone may end the app in the middle of a long form, as when its camera is open, and a long pause the session. The next opening goes on
 * there.
 */
export const keepDraft = <Item extends ScriptedItem>(place: string, session: FormSession<Item>): Release =>
  keepOnPhone(place, {
    getText: () => (session.hasChanges ? JSON.stringify(session.edits) : ''),
    restore(text) {
      const edits = JSON.parse(text) as Edits;
      if (!session.restore(edits)) {
        // A colleague may have accepted the inspection meanwhile.
        const typed = findTyped(session.form?.scheme as FormField, edits.former.data, edits.latter.data);
        const text = [words.text('formInstance.notRestored'), ...typed].join('<br>');
        return typed.length ? notify('warning', text, UNTIL_CLOSED) : undefined;
      }
      // A browser ends the uploads together with the page.
      const lacksFiles = !platform.isNative && hasUnsentFile(edits.latter);
      const notice = lacksFiles ? 'formInstance.restoredWithoutFiles' : 'formInstance.restored';
      if (session.hasChanges) notify('info', words.text(notice), RETURNED);
    },
  });
