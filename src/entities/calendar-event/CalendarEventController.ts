import { makeLogger } from '~/kernel/base/makeLogger';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { Update } from '~/data/core/CRUDRepository';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { CalendarEvent } from './CalendarEvent';

const logger = makeLogger('calendarEvent-controller');

export class CalendarEventController {
  private readonly service;
  private readonly repository;

  constructor({ service, repository }: Pick<ContextParts<CalendarEvent, unknown, unknown>, 'service' | 'repository'>) {
    this.service = service;
    this.repository = repository;
  }

  /** May be called again after a save that has failed half way. */
  createCalendarEvent(event: PlainItem): Promise<CalendarEvent> {
    return this.repository.createOnce(event);
  }

  /** An event that somebody has removed is only logged: its request can still be saved. */
  async updateCalendarEvent(changes: Update<CalendarEvent>): Promise<CalendarEvent | undefined> {
    if (await this.repository.getById(changes.id)) return this.service.update(changes);
    logger.error('the event could not be updated: it is gone', changes.id);
    return undefined;
  }

  /**
   * Never rejects: the inspection request that the events belong to is gone already. A phone may not have told the
   * server of that yet, and keeps the events if `requestId` has to stay as it was.
   */
  async removeCalendarEvents(ids: readonly string[], requestId?: string): Promise<void> {
    try {
      await this.service.remove(ids, requestId);
    } catch (failure) {
      logger.error('the events could not be removed', failure);
    }
  }
}
