import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { View } from '~/entities/view/View';
import { pagedList } from '~/components/view-models/pagedList';
import { ViewEvents } from '~/vocabulary/events/ViewEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** All views of the organisation. */
export class ViewListPresenter {
  readonly views = pagedList<View>({
    read: async ({ offset }) => (offset ? [] : DomainContextProvider.queryByType(ObjectType.VIEW).getAll()),
    events: Object.values(ViewEvents),
  });
}
