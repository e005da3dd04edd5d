import { escapeHtml } from '~/kernel/text/escapeHtml';
import { translate } from '~/i18n/translate';
import { MINUTE_STEP } from './MINUTE_STEP';

/** A Monday: the names of the week's days are taken from it and the six after it. */
const MONDAY = { year: 2024, month: 0, day: 1 };

const times = (count: number, make: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => make(index)).join('');

const word = (key: string) => escapeHtml(translate.getTranslate(`calendar.${key}`));

const cell = (kind: string, num: number, text: string | number, attributes = '') =>
  `<button type="button" class="kdp-${kind}-item kdp-${kind}-${num}" data-num="${num}" ${attributes}>${text}</button>`;

const split = (kind: string, index: number, every: number) =>
  (index + 1) % every ? '' : `<i class="kdp-${kind}-split"></i>`;

const weekSplit = (index: number) => `<i class="kdp-week-split kdp-week-split-${index}"></i>`;

const header = (kind: string) => `
  <div class="kdp-top">
    <div class="kdp-top-title"><button type="button" class="kdp-${kind}-title kdp-title" aria-live="polite"></button></div>
    <button type="button" class="x-icon-chevron-left kdp-back kdp-top-navi kdp-${kind}-navi" aria-label="${word(`${kind}Back`)}"></button>
    <button type="button" class="x-icon-chevron-right-big kdp-next kdp-top-navi kdp-${kind}-navi" aria-label="${word(`${kind}Next`)}"></button>
  </div>`;

const timeView = (kind: string, cells: string) => `
  <div class="kdp-${kind}-container" role="group" aria-label="${word(kind)}">
    <div class="kdp-top"><span class="kdp-${kind}-title kdp-title">${word(kind)}</span></div>
    ${cells}
  </div>`;

/** The markup of all views of the calendar. It is the same for every month: `drawCalendar` adapts it with classes. */
export function calendarMarkup(monthTexts: readonly string[]): string {
  const weekdays = new Intl.DateTimeFormat(translate.getCurrLang(), { weekday: 'short' });
  const weekday = (index: number) => weekdays.format(new Date(MONDAY.year, MONDAY.month, MONDAY.day + index));
  const minute = (index: number) => cell('min', index * MINUTE_STEP, String(index * MINUTE_STEP).padStart(2, '0'));
  const month = (index: number) => cell('month', index, '', `aria-label="${escapeHtml(monthTexts[index] ?? '')}"`);
  return `
    <div class="kdp-container">
      <div class="kdp-month-container">
        ${header('month')}
        ${times(7, (index) => `<span class="kdp-weekday" aria-hidden="true">${weekday(index)}</span>`)}
        ${times(7, (index) => `<i class="kdp-day-item kdp-fake-day-item kdp-fake-day-${index}"></i>${weekSplit(index)}`)}
        ${times(31, (index) => cell('day', index, index + 1) + weekSplit(index + 7))}
      </div>
      <div class="kdp-year-container">
        ${header('year')}
        ${times(12, (index) => month(index) + split('months', index, 3))}
      </div>
      <div class="kdp-container-time">
        ${timeView(
          'hours',
          times(24, (hour) => cell('hour', hour, hour) + split('hours', hour, 4)),
        )}
        ${timeView(
          'mins',
          times(12, (index) => minute(index) + split('mins', index, 2)),
        )}
      </div>
    </div>`;
}
