import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from '../session/words';
import { FormCreationPresenter } from './FormCreationPresenter';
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
export class AddFormInstanceDialogPresenter extends FormCreationPresenter<FormInstance, FormCreation> {
  protected prepare({ data, initData }: FormCreation) {
    return Promise.all([instances().createEntity(data, initData, true), readForm(data.formId)]);
  }

  protected store(instance: FormInstance): Promise<FormInstance> {
    instance.createdDate = Date.now();
    return instances().createFormInstance(instance, true);
  }

  protected async loadDialog() {
    const { drawAddFormInstanceDialog } = await import('./drawDialogs');
    return () => drawAddFormInstanceDialog(this);
  }

  protected getDraftId({ data }: FormCreation): string {
    return `new form ${data.formId}`;
  }

  protected getFailureText(): string {
    return words.text('formInstance.createError');
  }

  protected override isSame({ data }: FormCreation, current: FormCreation): boolean {
    return data.formId === current.data.formId;
  }
}
