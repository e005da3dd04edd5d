import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { Release } from '~/kernel/base/Release';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Form } from '~/entities/form/Form';
import type { FormInstance, FormInstanceDto } from '~/entities/form-instance/FormInstance';
import { keepWriting, RETURNED } from '~/components/drafts/keepWriting';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { FormData } from '../custom-form/clearEmptyFields';
import type { ShownForm } from '../custom-form/ShownForm';
import type { FieldUpdate } from '../custom-form/updateField';
import { FilledFormsPresenter } from '../instances/FilledFormsPresenter';
import { showScriptFailure } from '../session/FormSession';
import { words as formWords } from '../session/words';
import { toCreationForm, toEditForm } from './checklistForms';
import { ChecklistSession } from './ChecklistSession';

const hasValue = (data: unknown): boolean =>
  typeof data === 'object' && data ? Object.values(data).some(hasValue) : Boolean(data);

/** The checklists of one form, the creation of a new one, and the one that is open. */
export class ChecklistInstanceListPresenter extends FilledFormsPresenter {
  isAddOpen = false;
  isEditOpen = false;
  /** Stays while its dialog fades out. */
  session?: ChecklistSession;
  /** The open checklist, and others with answers that the list does not have yet. */
  private sessions: readonly ChecklistSession[] = [];
  /** The id of the checklist being created. It stays for the next try: only the answer to the first may be lost. */
  newId = '';
  /** Its form. A link may lead to the checklists of another form while the dialog is open. */
  newForm?: ShownForm;
  newData: FormData = {};
  /** Not only the form itself has entered something, such as its defaults. */
  private isEdited = false;
  private creatingId?: string;

  constructor(onForm: (form: Form) => void) {
    super(onForm);
    makeObservable<this, 'isEdited' | 'creatingId'>(this, {
      isAddOpen: observable,
      isEditOpen: observable,
      session: observableRef,
      newId: observable,
      newForm: observableRef,
      newData: observableRef,
      isEdited: observable,
      creatingId: observable,
      isCreating: computed,
      hasNewData: computed,
      checklistCreationForm: computed,
      checklistEditForm: computed,
      setCurrentChecklistInstance: action,
      setAddOpen: action,
      changeNewData: action,
      closeChecklist: action,
    });
  }

  get checklistCreationForm(): ShownForm | undefined {
    return this.form && toCreationForm(this.form);
  }

  get checklistEditForm(): ShownForm | undefined {
    return this.form && toEditForm(this.form);
  }

  /** The dialog shows a checklist that is being created. The answer to an earlier one may still be on its way. */
  get isCreating(): boolean {
    return this.creatingId === this.newId;
  }

  get hasNewData(): boolean {
    return hasValue(this.newData);
  }

  /** Whether the user would lose something with the dialog. */
  get hasNewEntries(): boolean {
    return this.isEdited && this.hasNewData;
  }

  get currentChecklistInstance(): FormInstance | undefined {
    return this.session?.checklist;
  }

  setCurrentChecklistInstance = (id: string): void => {
    const checklist = this.formInstances.items.find((instance) => instance.id === id);
    if (!checklist) return;
    const ahead = this.sessions.filter((session) => this.isAheadOfList(session));
    this.session = ahead.find((session) => session.checklist.id === id) ?? this.makeSession(checklist);
    this.sessions = [...new Set([...ahead, this.session])];
    this.isEditOpen = true;
  };

  closeChecklist = (): void => {
    this.isEditOpen = false;
  };

  updateChecklistInstance = (data: FormData, isEdit: boolean, update?: FieldUpdate): void =>
    this.session?.change(data, isEdit, update);

  setAddOpen = (isOpen: boolean): void => {
    this.isAddOpen = isOpen;
    if (!isOpen) return;
    this.newId = MongoId.create();
    this.newForm = this.checklistCreationForm;
    this.newData = {};
    this.isEdited = false;
  };

  /** Later entries would be lost, since the dialog closes when the checklist is stored. */
  changeNewData = (data: FormData, isEdit: boolean): void => {
    if (this.isCreating) return;
    this.newData = data;
    this.isEdited ||= isEdit;
  };

  /** The phone may end the app before the checklist is created. Call the returned function when the dialog closes. */
  keepNewData(): Release {
    return keepWriting(`new checklist ${this.newForm?.id}`, {
      getText: () => (this.hasNewEntries ? JSON.stringify(this.newData) : ''),
      restore: (text) => {
        this.changeNewData(JSON.parse(text) as FormData, true);
        notify('info', formWords.text('formInstance.restored'), RETURNED);
      },
    });
  }

  /** Closes the dialog once the checklist is stored. A second press meanwhile does nothing. */
  createChecklistInstance = async (data: FormData): Promise<void> => {
    const { newId, newForm: { id: formId } = {} } = this;
    if (this.isCreating || !formId) return;
    runInAction(() => (this.creatingId = newId));
    try {
      const controller = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
      const plain = toFormInstanceCreateDto(newId, data, formId);
      await controller.createFormInstance(await controller.createEntity(plain, undefined, true), true);
      if (newId === this.newId) this.setAddOpen(false);
      void this.formInstances.refresh();
    } catch (failure) {
      showScriptFailure(failure, formWords.text('formInstance.createError'));
    } finally {
      if (newId === this.creatingId) runInAction(() => (this.creatingId = undefined));
    }
  };

  /** The list is read again after a save. Until then, it would open the checklist with the user's former answers. */
  private isAheadOfList({ hasUnsaved, checklist }: ChecklistSession): boolean {
    const listed = this.formInstances.items.find(({ id }) => id === checklist.id);
    const isNewer = listed && Number(checklist.updatedDate ?? 0) > Number(listed.updatedDate ?? 0);
    return hasUnsaved || Boolean(isNewer);
  }

  private makeSession(checklist: FormInstance): ChecklistSession {
    const onDeleted = () => {
      if (session === this.session) this.closeChecklist();
    };
    const session = new ChecklistSession(checklist, () => this.form, onDeleted);
    return session;
  }
}

function toFormInstanceCreateDto(id: string, data: FormData, formId: string): Partial<FormInstanceDto> {
  const { title } = (data.common ?? {}) as { title?: string };
  return { id, formId, title, data, createdDate: Date.now() };
}
