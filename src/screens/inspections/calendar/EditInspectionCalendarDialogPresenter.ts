import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { followEvents } from '~/kernel/base/followEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { CalendarEvent } from '~/entities/calendar-event/CalendarEvent';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import { UserCollection } from '~/entities/user/UserCollection';
import { UserMapper } from '~/entities/user/UserMapper';
import type { ShownUser } from '~/components/lists/items/ShownUser';
import type { MountedDialog } from '~/components/root/mountInBody';
import { showScriptFailure } from '~/screens/forms/session/FormSession';
import { CalendarEventEntriesEvents } from '~/vocabulary/events/entities/CalendarEventEntriesEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from '../words';
import { InspectionPlan, type PlannedRequest } from './InspectionPlan';
import type { Period } from '~/entities/inspection-request/ScheduleFilters';

export interface CalendarOpening {
  item: PlannedRequest;
  /** Stores the changed copy of the request. When it resolves, the dialog closes. */
  onClickSave: (changed: InspectionRequestAggregate) => Promise<unknown>;
  /** The user has dismissed the dialog, neither saving nor going back. */
  onClose?: () => void;
}

/** The dialog in which the user books an inspection, while he sees when its reviewers are busy. */
export class EditInspectionCalendarDialogPresenter {
  isOpen = false;
  isSaving = false;
  /** All who can be chosen as reviewers. */
  users: readonly ShownUser[] = [];
  /** What the reviewers have booked. */
  calendarEventList: readonly CalendarEvent[] = [];
  plan?: InspectionPlan;
  private opening?: CalendarOpening;
  private period: Period = {};
  private readonly openings = latestOnly();
  private readonly loads = latestOnly();
  private dialog?: MountedDialog;
  private readonly showing = whileShown(() => [
    followEvents([...Object.values(CalendarEventEntriesEvents), WebsocketEvents.onSocketOpen], () => this.load()),
    () => this.end(),
  ]);

  constructor() {
    makeObservable<this, 'begin' | 'end'>(this, {
      isOpen: observable,
      isSaving: observable,
      users: observableRef,
      calendarEventList: observableRef,
      plan: observableRef,
      begin: action,
      end: action,
    });
  }

  /** Resolves when the dialog is shown. */
  async showModal(opening: CalendarOpening): Promise<void> {
    this.onBack();
    this.begin(opening);
    const isCurrent = this.openings.next();
    try {
      await awaitStartContexts();
      const [{ drawEditInspectionCalendarDialog }] = await Promise.all([
        import('./drawEditInspectionCalendarDialog'),
        this.getUsers(),
      ]);
      if (!isCurrent()) return;
      runInAction(() => (this.isOpen = true));
      this.dialog = drawEditInspectionCalendarDialog(this);
    } catch (failure) {
      if (!isCurrent()) return;
      showLostConnection('the calendar could not be opened', failure);
      this.onClose();
    }
  }

  onBack = (): void => this.showing.onHide();

  onClose = (): void => {
    const { opening } = this;
    this.onBack();
    opening?.onClose?.();
  };

  /** A second press while the first is under way does nothing. */
  onClickSave = async (): Promise<void> => {
    const { plan, opening } = this;
    if (this.isSaving || !plan?.canSave || !opening) return;
    const changed = this.tryChange(plan);
    if (!changed) return;
    runInAction(() => (this.isSaving = true));
    try {
      await opening.onClickSave(changed);
      if (opening === this.opening) this.onBack();
    } catch (failure) {
      showScriptFailure(failure, words.text('inspectionRequestDialog.updateError'));
    } finally {
      if (opening === this.opening) runInAction(() => (this.isSaving = false));
    }
  };

  onSelectPeriod = (period: Period): void => {
    this.period = period;
    void this.load();
  };

  onUpdateReviewers = (reviewers: readonly ShownUser[]): void => {
    this.plan?.setReviewers(reviewers);
    void this.load();
  };

  /** Shows what is booked by those users in that period. Only the answer to the newest call counts. */
  async requestCalendarEventsByFilters(userIds: readonly string[], period: Period): Promise<void> {
    const isNewest = this.loads.next();
    const filters = { assignedTo: [...userIds], inspectionDate: period };
    const found = userIds.length
      ? await DomainContextProvider.queryByType(ObjectType.CALENDAR_EVENT).getWhereCalendarEventList(filters)
      : [];
    if (isNewest()) runInAction(() => (this.calendarEventList = found));
  }

  private async load(): Promise<void> {
    const { plan, period } = this;
    if (!plan || !period.startTime) return;
    try {
      await this.requestCalendarEventsByFilters(plan.reviewerIds, period);
    } catch (failure) {
      if (plan === this.plan) showLostConnection('the booked times could not be read', failure);
    }
  }

  private tryChange(plan: InspectionPlan): InspectionRequestAggregate | undefined {
    try {
      return plan.toChangedRequest();
    } catch (failure) {
      showScriptFailure(failure, words.text('inspectionRequest.canNotUpdate'));
      return undefined;
    }
  }

  /** Without the users, the times can still be changed. */
  private async getUsers(): Promise<void> {
    try {
      await UserCollection.whenLoaded();
      const users = UserMapper.toSelectionViewDto(UserCollection.getUnarchivedUsers());
      runInAction(() => (this.users = users));
    } catch (failure) {
      logFailure('the users could not be read', failure);
    }
  }

  private begin(opening: CalendarOpening): void {
    this.opening = opening;
    this.plan = new InspectionPlan(opening.item);
    this.calendarEventList = [];
    this.period = {};
    this.isSaving = false;
    this.dialog?.remove();
    this.showing.onShow();
  }

  /** What is shown stays while the dialog fades out. */
  private end(): void {
    this.openings.drop();
    this.loads.drop();
    this.isOpen = false;
    this.dialog?.removeLater();
    this.opening = undefined;
  }
}
