/*
 * Wires the picker buttons of a sample to their pages and draws three calendars beside them. A tap
 * prepares a stored page, then switches to it with a callback that reads the chosen value and
 * passes it to `say` as text. Choosing users is different: there the page returns a promise of the
 * chosen users. The calendars need no page and report through the same time formatter.
 */
import { eachDayOfInterval, endOfISOWeek, startOfISOWeek } from 'date-fns';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { type DatePickerParams, kvDatePicker, type PickerTime } from '~/page-framework/calendar/kvDatePicker';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { PageCatcher } from '~/page-framework/pages/PageCatcher';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { SelectDateMonths } from '~/components/older-pages/SelectDateMonths';
import type { SelectDateOptions } from '~/screens/app/pickers/SelectDatePageClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { Say } from '../older-lists/OlderSamples';
import { t } from '../t';

/**
 * Months count from zero in `Date`, so 4 is May: `may(14)` is 14 May 2027, 09:37 local time, in
 * milliseconds.
 */
const may = (day: number) => new Date(2027, 4, day, 9, 37).getTime();

/**
 * Matched by position with the empty divs under `.sample-calendars`, so a new entry needs a new
 * div in the template. The second widens a day to its ISO week: Friday 14 May 2027 gives Monday 10
 * to Sunday 16 May.
 */
const CALENDARS: readonly DatePickerParams[] = [
  { doNotShowTime: false, minDate: may(6), maxDate: may(27) },
  { customDaysSelector: (day) => eachDayOfInterval({ start: startOfISOWeek(day), end: endOfISOWeek(day) }) },
  { doNotShowDays: true },
];

/** Opens the pages that ask for a day, a time and a day of the week, and shows the calendar in its other modes. */
export function drawPickers(content: Elements, say: Say): void {
  const sayTime = (time: PickerTime) => say(TimeProcessor.format(time, 'dd.mm.yyyy h:m') || t('Не задано', 'Not set'));
  const askTime = (button: string, pageId: 'select-date' | 'select-time', options: SelectDateOptions) =>
    onTap(content, button, () => {
      const page = PageInstanceStorage.requirePage(pageId);
      // The start date opens on 3 May, the others on 14 May, which lies within the due date's
      // bounds of 10 to 25 May.
      page.preparePage(may(button === 'sample-start' ? 3 : 14), options);
      // The date is read inside the callback, not here, because at this point the page still holds
      // the date it was prepared with.
      PageCatcher.switchPageBack(pageId, () => sayTime(page.getDate()));
    });

  askTime('sample-due', 'select-date', {
    isEndDate: true,
    dateBounds: { min: may(10), max: may(25) },
    outOfBoundsMessages: {
      msgErrDateIsTooSmall: t('Работы начинаются 10 мая', 'The work begins on 10 May'),
      msgErrDateIsTooBig: t('Работы заканчиваются 25 мая', 'The work ends on 25 May'),
    },
  });
  askTime('sample-start', 'select-date', { isStartDate: true, showClear: false });
  askTime('sample-time', 'select-time', {});
  onTap(content, 'sample-week', () => {
    const page = PageInstanceStorage.requirePage('select-week');
    page.setWeekDay(1);
    PageCatcher.switchPageBack('select-week', () => say(`${t('День', 'Day')} ${page.getWeekDay()}`));
  });

  const askUser = async (isMultiSelect: boolean) => {
    await awaitStartContexts();
    const [project] = await DomainContextProvider.queryByType(ObjectType.PROJECT).getRootProjects();
    const request = { projectId: project?.id ?? '', policy: PolicyType.task_allowAssign, isMultiSelect };
    const users = await PageInstanceStorage.requirePage('select-user').selectUsers(request);
    // Both an undefined answer and an empty list end as the word for nobody.
    say(users?.map(({ name }) => name).join(', ') || t('Никто', 'Nobody'));
  };
  onTap(content, 'sample-user', () => void askUser(false));
  onTap(content, 'sample-users', () => void askUser(true));

  for (const [index, params] of CALENDARS.entries()) {
    const place = content.find('.sample-calendars > div').eq(index);
    // The shared options come after the spread, so they win over an entry that sets the same key.
    new kvDatePicker(place, { ...params, date: may(14), monthTexts: SelectDateMonths(), onChanged: sayTime });
  }
}
