import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import type { MountedDialog } from '~/components/root/mountInBody';
import { NavigationEvents } from '~/vocabulary/events/NavigationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ShownForm } from '../custom-form/ShownForm';
import { FormSession, showScriptFailure } from '../session/FormSession';
import { words } from '../session/words';
import { readForm } from './readForm';

export interface FormCreation {
  /** What the new instance has from the start. */
  data: { formId: string; [field: string]: unknown };
  /** Passed to the hook "onCreate". */
  initData?: object;
  onClose?: () => void;
  onCreate?: (instance: FormInstance) => void;
}

const instances = () => DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);

/** The dialog in which the user fills in a new form. */
export class AddFormInstanceDialogPresenter {
  isOpen = false;
  /** The form has loaded. */
  isShowSaveButton = false;
  isSaving = false;
  private session = new FormSession<FormInstance>({ isCreation: true });
  private creation?: FormCreation;
  private readonly openings = latestOnly();
  private readonly showing = whileShown(() => [
    // It must not appear over the next page.
    onEvents(NavigationEvents.onChanged, () => this.isOpen || this.onClose()),
    () => this.end(),
  ]);
  private dialog?: MountedDialog;

  constructor() {
    makeObservable<this, 'session' | 'creation' | 'begin' | 'end'>(this, {
      isOpen: observable,
      isShowSaveButton: observable,
      isSaving: observable,
      session: observableRef,
      creation: observableRef,
      isOpening: computed,
      createdFormInstance: computed,
      form: computed,
      setIsShowSaveButton: action,
      begin: action,
      end: action,
    });
  }

  /** The user waits for the dialog. */
  get isOpening(): boolean {
    return Boolean(this.creation) && !this.isOpen;
  }

  get createdFormInstance(): FormInstance | undefined {
    return this.session.item;
  }

  get form(): ShownForm | undefined {
    return this.session.form;
  }

  /** Resolves when the dialog is shown. If the form cannot be read, the user is told and `onClose` is called. */
  async showModal(creation: FormCreation): Promise<void> {
    // An impatient second tap would only start the reading again.
    if (creation.data.formId === this.creation?.data.formId) return;
    this.onClose();
    this.begin(creation);
    const isCurrent = this.openings.next();
    const { data, initData } = creation;
    try {
      await awaitStartContexts();
      const [instance, form] = await Promise.all([
        instances().createEntity(data, initData, true),
        readForm(data.formId),
      ]);
      const { drawAddFormInstanceDialog } = await import('./drawDialogs');
      if (!isCurrent()) return;
      this.session.receive(instance, form);
      runInAction(() => (this.isOpen = true));
      this.dialog = drawAddFormInstanceDialog(this);
    } catch (failure) {
      if (!isCurrent()) return;
      showScriptFailure(failure, words.text('formInstance.createError'));
      this.onClose();
    }
  }

  onClose = (): void => this.showing.onHide();

  onChangeFormData = (data: object, isEdit?: boolean): void => this.session.changeData(data, isEdit);

  /** A second press while the first is under way does nothing. */
  onClickCreate = async (): Promise<void> => {
    if (this.isSaving || !this.isOpen) return;
    const { session, creation } = this;
    runInAction(() => (this.isSaving = true));
    const created = await this.createFormInstance();
    if (session !== this.session) return;
    runInAction(() => (this.isSaving = false));
    if (!created) return;
    creation?.onCreate?.(created);
    this.onClose();
  };

  setIsShowSaveButton = (isShown: boolean): void => {
    this.isShowSaveButton = isShown;
  };

  private async createFormInstance(): Promise<FormInstance | undefined> {
    const instance = this.createdFormInstance?.clone();
    if (!instance) return undefined;
    try {
      instance.createdDate = Date.now();
      return await instances().createFormInstance(instance, true);
    } catch (failure) {
      showScriptFailure(failure, words.text('formInstance.createError'));
      return undefined;
    }
  }

  private begin(creation: FormCreation): void {
    this.creation = creation;
    this.session = new FormSession<FormInstance>({ isCreation: true });
    this.isShowSaveButton = this.isSaving = false;
    this.dialog?.remove();
    this.showing.onShow();
  }

  /** The session keeps its form while the dialog fades out. */
  private end(): void {
    this.openings.drop();
    this.isOpen = false;
    this.dialog?.removeLater();
    this.creation?.onClose?.();
    this.creation = undefined;
  }
}
