import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { record, text, time } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import { BimObjectStatus } from './BimObjectStatus';
import type { BimStatusModification } from './BimStatusModification';

/**
 * The status of one object of a building's model. The modifications come last but one, because setting them also sets
 * the dates and users before them.
 */
export class BimObject extends entityClass(ObjectType.BIM_OBJECT, Entity, {
  statusAcceptedUser: text,
  statusAcceptedDate: time,
  statusCompletedUser: text,
  statusCompletedDate: time,
  acceptedStatusModification: record<BimStatusModification>(),
  completedStatusModification: record<BimStatusModification>(),
  statusUpdateUserId: text,
  statusUpdateDate: time,
  status: text,
  planId: text,
  /** The id of the object in the drawing. */
  internalId: text,
}) {
  override status: string = BimObjectStatus.NO_STATUS;

  private accepted?: BimStatusModification;
  private completed?: BimStatusModification;

  override get acceptedStatusModification(): BimStatusModification | undefined {
    return this.accepted;
  }

  override set acceptedStatusModification(modification: BimStatusModification | undefined) {
    this.accepted = modification;
    this.statusAcceptedDate = modification?.date;
    this.statusAcceptedUser = modification?.userId;
  }

  override get completedStatusModification(): BimStatusModification | undefined {
    return this.completed;
  }

  override set completedStatusModification(modification: BimStatusModification | undefined) {
    this.completed = modification;
    this.statusCompletedDate = modification?.date;
    this.statusCompletedUser = modification?.userId;
  }
}
