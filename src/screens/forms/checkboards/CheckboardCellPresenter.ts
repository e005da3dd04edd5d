import { action, computed, makeObservable, observable, runInAction } from 'mobx';
import { MongoId } from '~/kernel/ids/MongoId';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import type { EditedDialog } from '~/components/dialogs/useGuardedClose';
import { FormSession, showScriptFailure } from '../session/FormSession';
import { words } from './words';

/** Where a cell stands on its board, in words. */
export interface CellHeadings {
  rowDictionaryName: string;
  rowDictionaryValue: DictionaryValue;
  columnDictionaryName: string;
  columnDictionaryValue: DictionaryValue;
}

/** The dialog of one cell, from its opening to its closing. */
export class CheckboardCellPresenter implements EditedDialog {
  /** Of this opening. */
  readonly key = MongoId.create();
  isOpen = true;
  isButtonLoading = false;
  isChangesSaved = false;
  saving?: Promise<unknown>;
  private readonly session = new FormSession<FormInstance>({ keepsRemovals: true });
  private readonly saves = latestOnly();

  constructor(
    readonly headings: CellHeadings,
    formInstance: FormInstance,
    private readonly updateFormInstance: (instance: FormInstance) => Promise<FormInstance>,
  ) {
    makeObservable(this, {
      isOpen: observable,
      isButtonLoading: observable,
      isChangesSaved: observable,
      formInstance: computed,
      hasChanges: computed,
      onClose: action,
      setIsChangesSaved: action,
    });
    this.receive(formInstance);
  }

  /** With the user's edits. */
  get formInstance(): FormInstance {
    return this.session.item!;
  }

  get hasChanges(): boolean {
    return this.session.hasChanges;
  }

  /** Takes a version that was stored, here or by somebody else. The user's edits stay. */
  receive(formInstance: FormInstance): void {
    this.session.receive(formInstance, undefined);
  }

  onClose = (): void => {
    this.isOpen = false;
  };

  onChangeData = (data: object, isEdit?: boolean): void => this.session.changeData(data, isEdit);

  setIsChangesSaved = (isSaved: boolean): void => {
    this.isChangesSaved = isSaved;
  };

  onClickSave = async (): Promise<void> => {
    const isNewest = this.saves.next();
    runInAction(() => (this.isButtonLoading = true));
    const saving = this.save();
    this.saving = Promise.all([this.saving, saving]);
    const isSaved = await saving;
    if (!isNewest()) return;
    runInAction(() => {
      this.isButtonLoading = false;
      this.isChangesSaved = isSaved;
    });
  };

  private async save(): Promise<boolean> {
    try {
      await this.session.save(this.updateFormInstance);
      return true;
    } catch (failure) {
      showScriptFailure(failure, words.text('checkboard.updateError'));
      return false;
    }
  }
}
