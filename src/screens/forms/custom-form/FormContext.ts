import type { FieldUpdate } from './updateField';

/** What the widgets and fields of one form share. */
export interface FormContext {
  /** The ids of date fields whose text is no date. The form cannot be submitted with one. */
  unfinished: Set<string>;
  updateField: (update: FieldUpdate) => void;
}
