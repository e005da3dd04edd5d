import { computed, makeObservable, observableRef, runInAction } from 'mobx';
import type { ServiceIdentifier } from 'inversify';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Form } from '~/entities/form/Form';
import { FormHooks } from '~/entities/hook/FormHooks';
import { mayCreate } from '~/entities/hook/mayCreate';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { FilledFormsPresenter } from './FilledFormsPresenter';
import type { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceDiType } from './FormInstanceDiType';

/** The filled copies of one form, and the dialogs in which they are created and changed. */
export class FormInstanceListPresenter extends FilledFormsPresenter {
  declare readonly addFormInstanceDialogPresenter: AddFormInstanceDialogPresenter;
  declare readonly formInstanceDialogPresenter: FormInstanceDialogPresenter;
  private hooks?: { formId: string; mayCreate: boolean };

  constructor(onForm: (form: Form) => void) {
    super(onForm);
    makeObservable<this, 'hooks'>(this, { hooks: observableRef, canCreate: computed });
  }

  /** False until the form's hooks are read. */
  get canCreate(): boolean {
    return this.hooks?.formId === this.formId && Boolean(this.hooks?.mayCreate);
  }

  /** The user waits for one of the dialogs. */
  get isOpeningDialog(): boolean {
    return this.addFormInstanceDialogPresenter.isOpening || this.formInstanceDialogPresenter.isOpening;
  }

  onClickAdd = (): void => {
    this.formInstanceDialogPresenter.dropOpening();
    void this.addFormInstanceDialogPresenter.showModal({ data: { formId: this.formId } });
  };

  onClickFormInstanceCard = (id: string): void => {
    this.addFormInstanceDialogPresenter.dropOpening();
    void this.formInstanceDialogPresenter.showModal({ id });
  };

  onRemove = (id: string): Promise<void> =>
    DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE).removeFormInstances([id]);

  protected override async requestRest(formId: string): Promise<void> {
    const hooks = await FormHooks.getHooks(formId);
    if (formId === this.formId) runInAction(() => (this.hooks = { formId, mayCreate: mayCreate(hooks) }));
  }
}

lazyInject(
  FormInstanceListPresenter.prototype,
  'addFormInstanceDialogPresenter',
  FormInstanceDiType.AddFormInstanceDialogPresenter as ServiceIdentifier<AddFormInstanceDialogPresenter>,
);
lazyInject(
  FormInstanceListPresenter.prototype,
  'formInstanceDialogPresenter',
  FormInstanceDiType.FormInstanceDialogPresenter as ServiceIdentifier<FormInstanceDialogPresenter>,
);
