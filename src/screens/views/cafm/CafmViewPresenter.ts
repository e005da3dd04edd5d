import { action, computed, makeObservable, observable, observableRef, reaction, runInAction } from 'mobx';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { latestOnly } from '~/kernel/values/latestOnly';
import { screenTexts } from '~/i18n/screenTexts';
import { confirmDiscard } from '~/components/dialogs/confirm/confirmDiscard';
import { words } from '~/screens/forms/custom-form/words';
import type { Value } from '../display/ValueText';
import { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { RenderItem, ViewItem } from '../display/ViewItem';
import type { ViewFilterEntry } from '../display/ViewUtils';
import { type CafmMark, toMarks } from './CafmFormData';
import { getSource } from './getSource';

export interface CafmRenderItem extends RenderItem {
  title?: Value;
  description?: Value;
  /** An item without one is not on the drawing. */
  pin?: unknown;
  /** Drawn while the item has the focus. */
  shapes?: unknown;
}

/** The user may click through several drawings before he stops at one. */
const PAUSE_MS = 500;

const pause = () => new Promise((resolve) => setTimeout(resolve, PAUSE_MS));

/** Shows the items of a view as pins on the drawing that the user has chosen beside it. */
export class CafmViewPresenter extends ViewDisplayItemsPresenter<CafmRenderItem> {
  /** The user is drawing the place of a new item. */
  isCreation = false;
  shapesForCreate: readonly CafmMark[] = [];
  document: ViewItem | null = null;
  /** A page could not be read, so pins are missing. */
  isIncomplete = false;
  /** The items are still those of the former drawing. */
  private isChangingDrawing = false;
  private readonly changes = latestOnly();

  constructor() {
    super();
    makeObservable<this, 'isChangingDrawing' | 'setDrawing' | 'endCreation'>(this, {
      isCreation: observable,
      shapesForCreate: observableRef,
      document: observableRef,
      isIncomplete: observable,
      isChangingDrawing: observable,
      focusedItem: computed,
      shapes: computed,
      onChangeShapes: action,
      setDrawing: action,
      endCreation: action,
    });
  }

  get focusedItem(): CafmRenderItem | undefined {
    return this.isChangingDrawing ? undefined : this.renderItems.find(({ id }) => id === this.focusedId);
  }

  /** All pins, or what belongs to the item with the focus. */
  get shapes(): readonly CafmMark[] {
    if (this.isChangingDrawing) return [];
    if (this.focusedItem) return toMarks(this.focusedItem);
    const ids = new Set<unknown>([undefined, null, '']);
    return this.renderItems.flatMap(({ id, pin }) => {
      if (!isPlainObject(pin)) return [];
      // The drawing would show only one of several pins with the same id.
      const ownId = ids.has(pin.id) ? id : pin.id;
      ids.add(ownId);
      return { ...pin, id: ownId, item: { id } } as unknown as CafmMark;
    });
  }

  override clearView(): void {
    this.changes.drop();
    this.endCreation();
    this.setDrawing(null);
    super.clearView();
  }

  /** Lets the user draw the place of a new item. */
  override onAddItem(): void {
    if (!getSource(this.document)) return notify('info', words.text('cafm.selectDrawing'));
    this.options?.setTitle?.(screenTexts().t('common:common.creation'));
    runInAction(() => (this.isCreation = true));
    this.setFocusedId(undefined);
  }

  /** Asks before drawn marks are lost. */
  override async onClickBack(): Promise<void> {
    this.dropOpeningDialog();
    if (this.shapesForCreate.length && !(await confirmDiscard())) return;
    this.endCreation();
    this.options?.setTitle?.();
  }

  onChangeShapes = (marks: readonly CafmMark[]): void => {
    if (this.isCreation) this.shapesForCreate = marks;
  };

  /** The user has drawn the place, and fills in the form next. */
  onClickSave = async (): Promise<void> => {
    // Imported on demand: it needs the theme, which the first pages of the app do without.
    const { CafmUtils } = await import('./CafmUtils');
    const isOpen = await this.openAddDialog(CafmUtils.toCafmFormData(this.shapesForCreate, this.document));
    if (!isOpen) return;
    this.endCreation();
    this.options?.setTitle?.();
  };

  /** A mark without an item belongs to the item that has the focus already, or to a new one. */
  onTap = ({ item }: CafmMark): void => {
    if (isPlainObject(item)) this.setFocusedId((item as { id?: string }).id);
  };

  onCloseViewItem = (): void => this.setFocusedId(undefined);

  /** Reads the next page, until every item has its pin. */
  readOn = async (): Promise<void> => {
    const { items } = this;
    runInAction(() => (this.isIncomplete = false));
    if (!items.length || !this.hasMore()) return;
    await this.requestItems();
    if (items === this.items) runInAction(() => (this.isIncomplete = this.hasMore()));
  };

  protected override onCreate({ id }: { id: string }): void {
    this.setFocusedId(id);
  }

  protected override async loadItems(): Promise<void> {
    const isCurrent = this.changes.next();
    const filter = this.filters.find(({ inSidebar }) => inSidebar);
    if (filter) {
      this.setDrawing(filter);
      await pause();
      if (!isCurrent()) return;
    }
    const loading = super.loadItems();
    // From here on, the list holds nothing of the former drawing.
    runInAction(() => (this.isChangingDrawing = false));
    await loading;
  }

  protected async render(container: HTMLElement): Promise<Release> {
    const { drawCafmView } = await import('./drawCafmView');
    const erase = drawCafmView(container, this);
    const stopReading = reaction(
      () => this.items,
      () => void this.readOn(),
      { fireImmediately: true },
    );
    return () => {
      stopReading();
      erase();
    };
  }

  private setDrawing(filter: ViewFilterEntry | null): void {
    const [chosen] = Object.values(filter?.params ?? {}) as (readonly ViewItem[] | undefined)[];
    this.document = chosen?.[0] ?? null;
    this.isChangingDrawing = Boolean(filter);
  }

  private endCreation(): void {
    this.isCreation = false;
    this.shapesForCreate = [];
  }
}
