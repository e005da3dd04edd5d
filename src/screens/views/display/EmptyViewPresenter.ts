import { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';

/** Stands in for the displays that are still being built. */
export class EmptyViewPresenter extends ViewDisplayItemsPresenter {
  protected render = () => () => {};
  protected override loadItems = async () => {};
}
