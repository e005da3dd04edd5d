import type { ComponentType } from 'react';

/** What a form gives to the component that draws and writes a whole value. */
export interface FormFieldProps<Value = unknown, Options = unknown> {
  /** The field's entry in the scheme. */
  schema: { title?: string; description?: string; [keyword: string]: unknown };
  /** Undefined for an empty field. */
  formData?: Value;
  idSchema: { $id: string };
  required?: boolean;
  disabled?: boolean;
  readonly?: boolean;
  /** What is wrong with the value. */
  rawErrors?: readonly string[];
  /** The first of `rawErrors`, else the scheme's remark about the field. */
  helperText?: string;
  isMobileScreen?: boolean;
  /** From the field's registration, or what the form has loaded for its type. */
  options?: Options;
  onChange: (value: Value | undefined) => unknown;
  /** For what the field makes of its value by itself: the user has edited nothing. See `FieldUpdate`. */
  onUpdate: (update: (value: Value | undefined) => Value | undefined, isCompletion?: boolean) => void;
  /** Makes the form check the field. Call it after `onChange`. */
  onBlur: (id: string, value?: unknown) => void;
  onFocus: (id: string, value?: unknown) => void;
}

/** A component that takes `FormFieldProps`, each with a value of its own type. */
export type FormFieldComponent = ComponentType<never>;
