/** What the widgets of one form share. */
export interface FormContext {
  /** The ids of date fields whose text is no date. The form cannot be submitted with one. */
  unfinished: Set<string>;
}
