import { onlyIf } from '~/kernel/base/followEvents';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from '../session/words';
import { FormEditPresenter } from './FormEditPresenter';
import { words as listWords } from './words';

const instances = () => DomainContextProvider.byType(ObjectType.FORM_INSTANCE);

/** The dialog of one filled form. */
export class FormInstanceDialogPresenter extends FormEditPresenter<FormInstance> {
  protected getEvents() {
    return [
      onlyIf(FormInstanceEvents.onUpdated, ({ id }) => this.isIdOf(id)),
      onlyIf(FormInstanceEvents.onRemove, (ids) => Object.keys(ids).some((id) => this.isIdOf(id))),
    ];
  }

  protected readItem(id: string): Promise<FormInstance | undefined> {
    return instances().query().getLatestFormInstance(id, true);
  }

  protected store(instance: FormInstance): Promise<FormInstance> {
    return instances().controller().updateFormInstance(instance, true);
  }

  protected async loadDialog() {
    const { drawFormInstanceDialog } = await import('./drawDialogs');
    return () => drawFormInstanceDialog(this);
  }

  protected getTexts() {
    return { missing: listWords.key('forms.deleted'), updateError: words.text('formInstance.updateError') };
  }
}
