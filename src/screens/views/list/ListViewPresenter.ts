import { action, makeObservable, observable } from 'mobx';
import type { HotKeys } from '~/page-framework/core/hotKeys';
import { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { ViewItem } from '../display/ViewItem';
import { ViewMode } from '../display/ViewMode';
import type { ListRenderItem } from './ListRenderItem';

/** The modifier keys of a click. */
type HeldKeys = Partial<Pick<MouseEvent, 'ctrlKey' | 'metaKey' | 'shiftKey'>>;

/** Shows the items of a view as rows. */
export class ListViewPresenter extends ViewDisplayItemsPresenter<ListRenderItem> {
  /** The focused row shows all of its fields. */
  showAdditional = false;

  constructor() {
    super();
    makeObservable(this, { showAdditional: observable, toggleAdditional: action });
  }

  override toRenderItem(item: ViewItem): ListRenderItem {
    const row = super.toRenderItem(item);
    return {
      ...row,
      avatar: row.avatar && this.toUserFullAvatarPath(row.avatar),
      users: row.users?.map((user) => this.toUserFullAvatarPath(user)),
    };
  }

  /** A click with Ctrl or Shift begins to select, a further one with Shift selects a range. */
  override onClickItem(id: string, { ctrlKey, metaKey, shiftKey }: HeldKeys = {}): void {
    if (shiftKey && this.selectable && this.lastSelectedId) return this.setSelectedInterval(id);
    if (ctrlKey || metaKey || shiftKey) this.onClickCheckbox();
    super.onClickItem(id);
  }

  onClickCheckbox = (): void => {
    if (this.mode === ViewMode.SWITCHABLE) this.setSelectable(true);
  };

  toggleAdditional = (): void => {
    this.showAdditional = !this.showAdditional;
    if (!this.showAdditional) this.setFocusedId(undefined);
  };

  /** The fields follow the pointer. */
  onHoverItem = (id: string): void => {
    if (this.showAdditional) this.setFocusedId(id);
  };

  protected override getHotKeys(): HotKeys {
    return {
      ...super.getHotKeys(),
      KeyI: this.toggleAdditional,
      'Ctrl+KeyA': () => {
        if (this.mode !== ViewMode.SWITCHABLE) return false;
        this.onClickCheckbox();
        this.onClickSelectAll();
      },
    };
  }

  protected async render(container: HTMLElement) {
    const { drawListView } = await import('./drawListView');
    return drawListView(container, this);
  }
}
