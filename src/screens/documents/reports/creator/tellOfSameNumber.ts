import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { logFailure } from '~/server/rest/failures/logFailure';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Specification } from '~/data/core/specification/Specification';
import { ObjectType } from '~/vocabulary/ObjectType';
import { NEWEST } from './ReportUtils';
import { words } from './words';

/** The user's own document and those that were made meanwhile. An older one may rightly have the number: each year can begin with 1. */
const LATEST = { ...NEWEST, pagination: { limit: 3, offset: 0 } };

/**
 * The server takes any number, and two people who fill in the form at the same time are offered the same one. `making` ends when the user's
 * document is there.
 */
export async function tellOfSameNumber(making: Promise<unknown>, number: string, sameKind: Specification) {
  const isSameUser = sameUser();
  try {
    await making;
    if (!isSameUser()) return;
    const latest = await DomainContextProvider.queryByType(ObjectType.REPORT).getWhere(sameKind, LATEST);
    const isRepeated = latest.filter((report) => report.number === number).length > 1;
    if (isRepeated && isSameUser())
      notify('warning', words.text('documentPopup.sameNumber', escapeHtml(number)), UNTIL_CLOSED);
  } catch (failure) {
    logFailure('the numbers of the latest documents could not be read', failure);
  }
}
