import equal from 'fast-deep-equal';
import { action, computed, makeObservable, observable, observableRef } from 'mobx';
import { DateUtils } from '~/kernel/dates/DateUtils';
import type { CalendarEvent } from '~/entities/calendar-event/CalendarEvent';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import type { ShownUser } from '~/components/lists/items/ShownUser';
import { DateText } from '~/components/pickers/DateText';
import { bigCalendarHelper } from './bigCalendarHelper';
import type { CalendarItem } from './CalendarItem';
import { NEW_CALENDAR_EVENT_ID } from './constants';
import type { DateErrors } from './DateErrors';

export interface PlannedRequest {
  aggregate: InspectionRequestAggregate;
  reviewers: readonly ShownUser[];
}

/** The time and the reviewers that the user chooses for one inspection. */
export class InspectionPlan {
  appointmentDate: Date | null;
  startTime: Date | null;
  endTime: Date | null;
  reviewers: readonly ShownUser[];
  errorMessages: DateErrors = {};
  /** The field for the day shows a text that is no date, so nobody knows the day that is meant. */
  isDayUnknown = false;
  /** The calendar has to show the chosen day alone. */
  isSwitchDayView = false;

  constructor(private readonly request: PlannedRequest) {
    const { startTime, endTime } = request.aggregate;
    // A request without a time has none here either, and not the year 1970.
    this.appointmentDate = this.startTime = DateText.toDate(startTime || null);
    this.endTime = DateText.toDate(endTime || null);
    this.reviewers = request.reviewers;
    makeObservable<this, 'set'>(this, {
      appointmentDate: observableRef,
      startTime: observableRef,
      endTime: observableRef,
      reviewers: observableRef,
      errorMessages: observableRef,
      isDayUnknown: observable,
      isSwitchDayView: observable,
      shownDay: computed,
      canSave: computed,
      setDay: action,
      setRange: action,
      leaveDay: action,
      setReviewers: action,
      stopSwitchingDayView: action,
      set: action,
    });
  }

  get shownDay(): Date {
    return DateUtils.getTimeForDate(this.appointmentDate ?? undefined);
  }

  get canSave(): boolean {
    const { startTime, endTime, reviewers, errorMessages, isDayUnknown, request } = this;
    if (!startTime || !endTime || !reviewers.length || isDayUnknown || Object.keys(errorMessages).length) return false;
    const { aggregate } = request;
    return (
      startTime.getTime() !== aggregate.startTime ||
      endTime.getTime() !== aggregate.endTime ||
      !equal(this.reviewerIds, toIds(request.reviewers))
    );
  }

  get reviewerIds(): string[] {
    return toIds(this.reviewers);
  }

  setDay = (day: Date): void => {
    const move = (time: Date | null) => time && DateUtils.getTimeForDate(day, time);
    this.set(day, move(this.startTime), move(this.endTime));
    this.isDayUnknown = false;
    this.isSwitchDayView = true;
  };

  /** Takes the text with which the user leaves the field for the day. */
  leaveDay = (text: string): void => {
    this.isDayUnknown = Number.isNaN(DateText.read(DateText.completeYear(text), DateText.FORMAT)?.getTime());
  };

  setStartTime = (time: Date): void =>
    this.set(this.appointmentDate, DateUtils.getTimeForDate(this.shownDay, time), this.endTime);

  setEndTime = (time: Date): void =>
    this.set(this.appointmentDate, this.startTime, DateUtils.getTimeForDate(this.shownDay, time));

  setRange = (start: Date, end: Date): void => {
    this.set(start, start, end);
    this.isDayUnknown = false;
  };

  setReviewers = (reviewers: readonly ShownUser[]): void => void (this.reviewers = reviewers);

  stopSwitchingDayView = (): void => void (this.isSwitchDayView = false);

  /** The bookings of the reviewers, and the inspection where the user has put it, unless that time is impossible. */
  placeAmong(bookings: readonly CalendarEvent[]): CalendarItem[] {
    const { calendarEventId: id = NEW_CALENDAR_EVENT_ID, title = '' } = this.request.aggregate;
    const { startTime: start, endTime: end } = this;
    const items = bigCalendarHelper.toEventBigCalendarList(bookings, id);
    if (!start || !end || Object.keys(this.errorMessages).length) return bigCalendarHelper.changeEventList(items);
    const own = { id, start, end, title, isOwner: true, ...bigCalendarHelper.getEventDataBySelectedDate(end, start) };
    return bigCalendarHelper.changeEventList(items, own);
  }

  /** Returns a copy of the request with what has changed. Throws what a hook says if it refuses a change. */
  toChangedRequest(): InspectionRequestAggregate {
    const changed = this.request.aggregate.clone();
    const fields = {
      startTime: this.startTime?.getTime(),
      endTime: this.endTime?.getTime(),
      reviewers: this.reviewerIds,
    };
    for (const [name, value] of Object.entries(fields)) {
      if (!equal(value, changed[name as keyof typeof fields])) Object.assign(changed, { [name]: value });
    }
    return changed;
  }

  private set(day: Date | null, start: Date | null, end: Date | null): void {
    this.appointmentDate = day;
    this.startTime = start;
    this.endTime = end;
    if (start && end) this.errorMessages = bigCalendarHelper.getErrorMessagesFromCalendarDate(start, end);
  }
}

const toIds = (users: readonly ShownUser[]) => users.map(({ id }) => id);
