import { action, makeObservable, observable, runInAction } from 'mobx';
import type { ShownForm } from '../custom-form/ShownForm';
import type { FieldUpdate } from '../custom-form/updateField';
import { FormSession, showScriptFailure } from '../session/FormSession';
import type { ScriptedItem } from '../session/ScriptedItem';
import { FormDialogPresenter } from './FormDialogPresenter';

interface Creation<Created> {
  onClose?: () => void;
  onCreate?: (created: Created) => void;
}

/** The state of a dialog in which the user fills in the form of a new item and saves it. */
export abstract class FormCreationPresenter<
  Item extends ScriptedItem,
  Wanted extends Creation<Created>,
  Created = Item,
> extends FormDialogPresenter<Item, Wanted> {
  /** The form has loaded. */
  isShowSaveButton = false;
  isSaving = false;

  constructor() {
    super();
    makeObservable(this, { isShowSaveButton: observable, isSaving: observable, setIsShowSaveButton: action });
  }

  get isButtonLoading(): boolean {
    return this.isSaving;
  }

  /** Takes nothing while the item is being stored: the dialog closes after that, and later entries would be lost. */
  onChangeFormData = (data: object, isEdit?: boolean, update?: FieldUpdate): void => {
    if (!this.isSaving) this.session.changeData(data, isEdit, update);
  };

  /** A second press while the first is under way does nothing. */
  onClickCreate = async (): Promise<void> => {
    if (this.isSaving || !this.isOpen) return;
    const { session, opening } = this;
    runInAction(() => (this.isSaving = true));
    const created = await this.tryStore();
    if (session !== this.session) return;
    runInAction(() => (this.isSaving = false));
    if (!created) return;
    opening?.onCreate?.(created);
    this.onClose();
  };

  setIsShowSaveButton = (isShown: boolean): void => {
    this.isShowSaveButton = isShown;
  };

  /** Makes the new item and reads its form. */
  protected abstract prepare(creation: Wanted): Promise<[item: Item, form: ShownForm]>;

  protected abstract store(item: Item): Promise<Created>;

  /** For a failure that does not speak for itself. */
  protected abstract getFailureText(): string;

  protected makeSession(): FormSession<Item> {
    return new FormSession<Item>({ isCreation: true });
  }

  protected async read(creation: Wanted, isCurrent: () => boolean): Promise<void> {
    const [item, form] = await this.prepare(creation);
    if (isCurrent()) this.session.receive(item, form);
  }

  protected getOpeningError(): string {
    return this.getFailureText();
  }

  protected isSame(_wanted: Wanted, _current: Wanted): boolean {
    return true;
  }

  protected reset(): void {
    this.isShowSaveButton = this.isSaving = false;
  }

  private async tryStore(): Promise<Created | undefined> {
    try {
      return this.item && (await this.store(this.item.clone()));
    } catch (failure) {
      showScriptFailure(failure, this.getFailureText());
      return undefined;
    }
  }
}
