import { compareStructural, observable, reaction, runInAction } from 'mobx';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DocumentUIController } from '~/screens/documents/field/DocumentUIController';
import { DocumentEvents } from '~/vocabulary/events/entities/DocumentEvents';
import { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import type { GridImage, GridImages, GridRenderItem } from './GridRenderItem';

/** A form that was saved without a connection names its new photos by their ids alone. */
const toImage = (image: GridImage | string): GridImage =>
  typeof image === 'string' ? { id: image } : { ...image, url: StorageHelper.toStorageUrl(image.url ?? '') };

const withAddresses = ({ images = [], placeholder }: GridImages): GridImages => ({
  placeholder,
  images: images.map(toImage),
});

/** Shows the items of a view as cards with pictures. */
export class GridViewPresenter extends ViewDisplayItemsPresenter<GridRenderItem> {
  /** The addresses that the items lack, by the ids of the documents. */
  private readonly addresses = observable.map<string, string>();

  override toRenderItem(item: ViewItem): GridRenderItem {
    const card = super.toRenderItem(item);
    return {
      ...card,
      users: card.users?.map((user) => this.toUserFullAvatarPath(user)),
      images: card.images && withAddresses(card.images),
    };
  }

  getImageUrl({ id = '', url }: GridImage): string {
    return url || this.addresses.get(id) || '';
  }

  protected async render(container: HTMLElement) {
    const { drawGridView } = await import('./drawGridView');
    const erase = drawGridView(container, this);
    const getIds = () =>
      this.renderItems.flatMap(({ images }) => images?.images?.flatMap(({ id, url }) => (url || !id ? [] : id)) ?? []);
    const stops = [
      reaction(getIds, (ids) => void this.findAddresses(ids), { equals: compareStructural, fireImmediately: true }),
      // The server makes the document when the photo has been uploaded.
      followEvents(
        [onlyIf([DocumentEvents.onCreated, DocumentEvents.onUpdated], ({ id }) => getIds().includes(id))],
        () => this.findAddresses(getIds()),
      ),
    ];
    return () => {
      for (const stop of stops) stop();
      erase();
      this.addresses.clear();
    };
  }

  private async findAddresses(ids: readonly string[]): Promise<void> {
    const unknown = ids.filter((id) => !this.addresses.has(id));
    if (!unknown.length) return;
    try {
      const documents = await DocumentUIController.getDocumentsByIds(unknown);
      runInAction(() => {
        for (const { id, url } of documents) if (url) this.addresses.set(id, StorageHelper.toStorageUrl(url));
      });
    } catch (failure) {
      logFailure('the pictures of a view could not be read', failure);
    }
  }
}
