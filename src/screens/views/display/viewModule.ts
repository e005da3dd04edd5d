import { ContainerModule } from 'inversify';
import { DiContainer } from '~/kernel/injection/DiContainer';
import type { ViewType } from '~/entities/view/ViewType';
import { CafmViewPresenter } from '../cafm/CafmViewPresenter';
import { DocumentViewPresenter } from '../document/DocumentViewPresenter';
import { GridViewPresenter } from '../grid/GridViewPresenter';
import { ListViewPresenter } from '../list/ListViewPresenter';
import { TreeViewPresenter } from '../tree/TreeViewPresenter';
import type { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';

const displays: Readonly<Partial<Record<ViewType, () => ViewDisplayItemsPresenter>>> = {
  List: () => new ListViewPresenter(),
  Grid: () => new GridViewPresenter(),
  Tree: () => new TreeViewPresenter(),
  Document: () => new DocumentViewPresenter(),
  Cafm: () => new CafmViewPresenter(),
};

/** The displays by the `class` of a view. The container makes a new one at each request. */
export const viewModule = new ContainerModule(({ bind }) => {
  for (const [type, make] of Object.entries(displays)) bind(type).toDynamicValue(make).inTransientScope();
});

export const ViewDisplays = {
  install: (): void => DiContainer.load(viewModule),
};
