import { makeObservable, observable, runInAction } from 'mobx';
import type { ServiceIdentifier } from 'inversify';
import type { Release } from '~/kernel/base/Release';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/Sort';
import type { Form } from '~/entities/form/Form';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { FormHooks } from '~/entities/hook/FormHooks';
import { mayCreate } from '~/entities/hook/mayCreate';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { pagedList } from '~/components/view-models/pagedList';
import { FormEvents } from '~/vocabulary/events/FormEvents';
import { FormInstanceEvents } from '~/vocabulary/events/FormInstanceEvents';
import { HookEvents } from '~/vocabulary/events/HookEvents';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import type { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceDiType } from './FormInstanceDiType';
import { readForm } from './readForm';

const findOptions = { sort: Sort.dsc('createdDate') };

/** The filled copies of one form, newest first. */
export class FormInstanceListPresenter {
  declare readonly addFormInstanceDialogPresenter: AddFormInstanceDialogPresenter;
  declare readonly formInstanceDialogPresenter: FormInstanceDialogPresenter;
  formId = '';
  /** False until the form's hooks are read. */
  canCreate = false;
  readonly formInstances = pagedList<FormInstance>({
    read: async ({ offset }) => (offset ? [] : this.requestFormInstances()),
    events: [
      ...Object.values(FormInstanceEvents),
      ...Object.values(HookEvents),
      FormEvents.onUpdated,
      FormEvents.onRemove,
    ],
  });

  constructor(private readonly onForm: (form: Form) => void) {
    makeObservable(this, { canCreate: observable });
  }

  /** Shows the instances of the form that the address names, until released. */
  open(): Release {
    this.followAddress();
    return this.formInstances.open();
  }

  /** The address may change while the page stays. One that names no form leaves the list as it is. */
  followAddress(): void {
    const formId = RouteCommander.getKey('form-id');
    if (!formId || formId === this.formId) return;
    runInAction(() => {
      this.formId = formId;
      this.canCreate = false;
    });
    void this.formInstances.restart();
  }

  /** The user waits for one of the dialogs. */
  get isOpeningDialog(): boolean {
    return this.addFormInstanceDialogPresenter.isOpening || this.formInstanceDialogPresenter.isOpening;
  }

  onClickAdd = (): void => void this.addFormInstanceDialogPresenter.showModal({ data: { formId: this.formId } });

  onClickFormInstanceCard = (id: string): void => void this.formInstanceDialogPresenter.showModal({ id });

  onRemove = (id: string): void =>
    void DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE).removeFormInstances([id]);

  private async requestFormInstances(): Promise<FormInstance[]> {
    const { formId } = this;
    // Without the condition the server would return the instances of all forms.
    if (!formId) return [];
    const instances = DomainContextProvider.queryByType(ObjectType.FORM_INSTANCE);
    const [found] = await Promise.all([
      instances.getWhereFormInstanceList({ formId }, findOptions, true),
      this.requestForm(formId),
      this.requestHooks(formId),
    ]);
    return found;
  }

  private async requestForm(formId: string): Promise<void> {
    const form = await readForm(formId);
    if (formId === this.formId) this.onForm(form);
  }

  private async requestHooks(formId: string): Promise<void> {
    const hooks = await FormHooks.getHooks(formId);
    const canCreate = hooks.findLast(({ hookType }) => hookType === HOOK_TYPE.CAN_CREATE);
    if (formId === this.formId) runInAction(() => (this.canCreate = mayCreate(canCreate)));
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
