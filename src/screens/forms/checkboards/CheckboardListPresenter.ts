import { onlyIf } from '~/kernel/base/followEvents';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Checkboard } from '~/entities/checkboard/Checkboard';
import { type PagedList, pagedList } from '~/components/lists/pagedList';
import { CheckboardEvents } from '~/vocabulary/events/entities/CheckboardEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

export class CheckboardListPresenter {
  readonly checkboardList: PagedList<Checkboard> = pagedList({
    read: async ({ offset }) => (offset ? [] : DomainContextProvider.queryByType(ObjectType.CHECKBOARD).getAll()),
    events: [
      CheckboardEvents.onCreated,
      CheckboardEvents.onRemove,
      onlyIf(CheckboardEvents.onUpdated, ({ id }) => this.checkboardList.items.some((board) => board.id === id)),
      // A browser is not told what it has missed.
      WebsocketEvents.onSocketOpen,
    ],
  });
}
