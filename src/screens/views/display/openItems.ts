import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';

interface OpenItem {
  id: string;
  /** The view in which the item was opened. */
  viewId: string;
}

const VIEW = 'view-id';
const ITEM = 'view-item-id';

let items: readonly OpenItem[] = [];

/** Keeps the item that is open in the page's own view in the address, so that a reload or a link opens it again. */
function updateAddress(): void {
  const viewId = RouteCommander.getKey(VIEW);
  if (!viewId) return;
  const item = items.findLast((each) => each.viewId === viewId);
  const others = Route.getSubKeys().filter((argument) => !argument.startsWith(`${ITEM}=`));
  Route.replaceArgs([...others, ...(item ? [`${ITEM}=${item.id}`] : [])].join('/'));
}

/** The items whose dialogs are open, the topmost last: the form of one may link to another. */
export const openItems = {
  has: (id: string): boolean => items.some((item) => item.id === id),

  add(item: OpenItem): void {
    items = [...items, item];
    updateAddress();
  },

  remove(id: string): void {
    items = items.filter((item) => item.id !== id);
    // This item may have closed because the address now names an item of another view, which has to stay there.
    if (RouteCommander.getKey(ITEM) === id) updateAddress();
  },

  /** The item that the address opens together with a view. */
  getLinked: (viewId: string): string | undefined =>
    RouteCommander.getKey(VIEW) === viewId ? RouteCommander.getKey(ITEM) : undefined,
};
