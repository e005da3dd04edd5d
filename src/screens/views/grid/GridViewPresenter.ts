import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { isPlainObject } from '~/kernel/values/isPlainObject';
import { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import type { GridImages, GridRenderItem } from './GridRenderItem';

const toList = <Item>(value: readonly Item[] | undefined): readonly Item[] => (Array.isArray(value) ? value : []);

const withAddresses = ({ images, placeholder }: GridImages): GridImages => ({
  placeholder,
  images: toList(images).map((image) => ({ ...image, url: StorageHelper.toStorageUrl(image.url) })),
});

/** Shows the items of a view as cards with pictures. */
export class GridViewPresenter extends ViewDisplayItemsPresenter<GridRenderItem> {
  override toRenderItem(item: ViewItem): GridRenderItem {
    const { images, users, chips, ...card } = super.toRenderItem(item);
    return {
      ...card,
      chips: toList(chips),
      users: toList(users).map((user) => this.toUserFullAvatarPath(user)),
      images: isPlainObject(images) ? withAddresses(images) : undefined,
    };
  }

  protected async render(container: HTMLElement) {
    const { drawGridView } = await import('./drawGridView');
    return drawGridView(container, this);
  }
}
