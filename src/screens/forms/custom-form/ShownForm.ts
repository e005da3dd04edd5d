/** A form as a screen passes it on: the entity, or what a script has made of it. */
export interface ShownForm {
  id?: string;
  title?: string;
  /** A `FormScheme`. */
  scheme?: object | null;
}

/** A stored item and its form before the user's edits. */
export interface FoundForm extends Pick<ShownForm, 'scheme'> {
  data?: object;
}
