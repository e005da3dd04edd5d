import { ObjectType } from '~/vocabulary/ObjectType';
import { taggedForms } from '../instances/taggedForms';

export class ChecklistTypesPresenter {
  readonly checklistTypes = taggedForms(ObjectType.CHECKLIST);
}
