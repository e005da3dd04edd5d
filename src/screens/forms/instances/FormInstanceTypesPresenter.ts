import { taggedForms } from './taggedForms';

export class FormInstanceTypesPresenter {
  readonly formInstanceTypes = taggedForms('customForm');
}
