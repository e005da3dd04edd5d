import type { ServiceIdentifier } from 'inversify';
import { action, computed, makeObservable, observableRef, runInAction } from 'mobx';
import { ClientException } from '~/kernel/base/ClientException';
import { onlyIf } from '~/kernel/base/followEvents';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import type { InspectionRequestAggregateRepository } from '~/entities/inspection-request/InspectionRequestAggregateRepository';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import type { User } from '~/entities/user/User';
import { FormEditPresenter } from '~/screens/forms/instances/FormEditPresenter';
import { FormSession } from '~/screens/forms/session/FormSession';
import { DictionaryEvents } from '~/vocabulary/events/entities/DictionaryEvents';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { InspectionRequestEvents } from '~/vocabulary/events/entities/InspectionRequestEvents';
import { type InspectionStatus, readStatuses } from '../readStatuses';
import { words } from '../words';

/** The fields that the user edits here. Hooks may change others with them. */
type Edited = Pick<InspectionRequestAggregate, 'data' | 'status'>;

/** The dialog of one inspection request: its form, its status, and who takes part. */
export class InspectionRequestDialogPresenter extends FormEditPresenter<InspectionRequestAggregate> {
  declare readonly repository: InspectionRequestAggregateRepository;
  statusDictionaryValues: readonly InspectionStatus[] = [];

  constructor() {
    super();
    makeObservable(this, {
      statusDictionaryValues: observableRef,
      status: computed,
      participants: computed,
      setInspectionRequestByField: action,
    });
  }

  /** The chosen status, which may not be saved yet. */
  get status(): InspectionStatus | undefined {
    return this.statusDictionaryValues.find(({ id }) => id === this.item?.status);
  }

  get canChangeStatus(): boolean {
    return this.session.canChangeStatus;
  }

  /** The owner, then the reviewers. */
  get participants(): readonly User[] {
    const { owner, item } = this;
    const reviewers = this.users.filter((user) => user !== owner && item?.reviewers.includes(user.id));
    return owner ? [owner, ...reviewers] : [];
  }

  setInspectionRequestByField = <Field extends keyof Edited>(field: Field, value: Edited[Field]): void =>
    this.session.change({ [field]: value });

  protected override makeSession(): FormSession<InspectionRequestAggregate> {
    return new FormSession({ getRefusal: () => words.text('inspectionRequest.canNotUpdate') });
  }

  protected getEvents() {
    return [
      onlyIf(InspectionRequestEvents.onUpdated, ({ id }) => this.isIdOf(id)),
      onlyIf(InspectionRequestEvents.onRemove, (ids) => Object.keys(ids).some((id) => this.isIdOf(id))),
      onlyIf(FormInstanceEvents.onUpdated, ({ id }) => id === this.item?.formInstanceId),
      DictionaryEvents.onUpdated,
    ];
  }

  protected async readItem(id: string): Promise<InspectionRequestAggregate | undefined> {
    try {
      const [item] = await Promise.all([this.repository.getById(id), this.updateStatuses()]);
      return item;
    } catch (failure) {
      if (failure instanceof ClientException) return undefined;
      throw failure;
    }
  }

  protected store(item: InspectionRequestAggregate, base: InspectionRequestAggregate) {
    return this.repository.update(base, item);
  }

  protected override getUserIds({ owner, reviewers }: InspectionRequestAggregate) {
    return [owner, ...reviewers];
  }

  protected async loadDialog() {
    const { drawInspectionRequestDialog } = await import('./drawInspectionRequestDialog');
    return () => drawInspectionRequestDialog(this);
  }

  protected getTexts() {
    return {
      missing: words.text('inspectionRequestDialog.deleted'),
      updateError: words.text('inspectionRequestDialog.updateError'),
    };
  }

  /** Without the statuses, the request can still be read and its form changed. */
  private async updateStatuses(): Promise<void> {
    try {
      const statuses = await readStatuses();
      runInAction(() => (this.statusDictionaryValues = statuses));
    } catch (failure) {
      logFailure('the statuses of inspection requests could not be read', failure);
    }
  }
}

lazyInject(
  InspectionRequestDialogPresenter.prototype,
  'repository',
  InspectionRequestDiType.InspectionRequestAggregateRepository as ServiceIdentifier<InspectionRequestAggregateRepository>,
);
