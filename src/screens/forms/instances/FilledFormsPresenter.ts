import { computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { Release } from '~/kernel/base/Release';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/specification/Sort';
import type { Form } from '~/entities/form/Form';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { pagedList } from '~/components/lists/pagedList';
import { FormEvents } from '~/vocabulary/events/entities/FormEvents';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { describeForms } from './describeForms';
import { readForm } from './readForm';

const findOptions = { sort: Sort.dsc('createdDate') };

/** The filled copies of the form that the address names, newest first. */
export class FilledFormsPresenter {
  formId = '';
  form?: Form;
  readonly formInstances = pagedList<FormInstance>({
    read: async ({ offset }) => (offset ? [] : this.requestFormInstances()),
    events: [
      ...Object.values(FormInstanceEvents),
      ...Object.values(HookEvents),
      FormEvents.onUpdated,
      FormEvents.onRemove,
      // A browser is not told what it has missed.
      WebsocketEvents.onSocketOpen,
    ],
  });

  constructor(private readonly onForm: (form: Form) => void) {
    makeObservable(this, { formId: observable, form: observableRef, describe: computed });
  }

  /** Returns what stands below the title of a form. */
  get describe() {
    return describeForms(this.formInstances.items);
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
      this.form = undefined;
    });
    void this.formInstances.restart();
  }

  /** Reads what else the screen needs of the form. */
  protected async requestRest(_formId: string): Promise<void> {}

  private async requestFormInstances(): Promise<FormInstance[]> {
    const { formId } = this;
    // Without the condition the server would return the instances of all forms.
    if (!formId) return [];
    const instances = DomainContextProvider.queryByType(ObjectType.FORM_INSTANCE);
    const [found] = await Promise.all([
      instances.getWhereFormInstanceList({ formId }, findOptions, true),
      this.requestForm(formId),
      this.requestRest(formId),
    ]);
    return found;
  }

  private async requestForm(formId: string): Promise<void> {
    const form = await readForm(formId);
    if (formId !== this.formId) return;
    runInAction(() => (this.form = form));
    this.onForm(form);
  }
}
