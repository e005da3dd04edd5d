import { ClientException } from '~/kernel/base/ClientException';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { View } from '~/entities/view/View';
import { pagedList } from '~/components/lists/pagedList';
import { ViewEvents } from '~/vocabulary/events/entities/ViewEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

async function readViews(): Promise<readonly View[]> {
  try {
    return await DomainContextProvider.queryByType(ObjectType.VIEW).getAll();
  } catch (failure) {
    // A phone has no views, so trying again would not help.
    if (failure instanceof ClientException) return [];
    throw failure;
  }
}

/** All views of the organisation. */
export class ViewListPresenter {
  readonly views = pagedList<View>({
    read: async ({ offset }) => (offset ? [] : readViews()),
    // A browser is not told what it has missed.
    events: [...Object.values(ViewEvents), WebsocketEvents.onSocketOpen],
  });
}
