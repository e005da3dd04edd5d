import type { FieldUpdate } from './updateField';

/** What the widgets and fields of one form share. */
export interface FormContext {
  /** The fields whose text is no value yet, with what is wrong with it. The form cannot be submitted with one. */
  unfinished: Map<string, string>;
  updateField: (update: FieldUpdate) => void;
}
