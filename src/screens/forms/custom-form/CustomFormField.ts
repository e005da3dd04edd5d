import type { RJSFSchema } from '@rjsf/utils';
import type { FormFieldComponent } from './FormFieldProps';

/** A type of field that another folder adds to the forms. */
export interface CustomFormField {
  /** Also the type that selects it in a scheme. */
  fieldName: string;
  /** The JSON type of its value, or all that it may have. */
  type: RJSFSchema['type'];
  /** Imports the component when a form first draws the field. */
  load: () => Promise<FormFieldComponent>;
  /** Asked each time a form opens; while it returns false, the field draws nothing and its value is kept. */
  isOn?: () => boolean;
  /** Reaches the component as `options`. */
  options?: unknown;
}
