/** An entity whose behaviour the hooks of its form script, such as a `FormInstance`. */
export interface ScriptedItem {
  /** Setting it asks the hook "canChange", which may throw, and then runs "onChange". */
  data: object;
  /** The hook "viewUpdate", if the form has one. */
  readonly viewUpdate?: (argument: unknown) => unknown;
  /** A deep copy with the same hooks. */
  clone(): this;
  toDTO(): object;
  /** The fields that can be set, by their names. Needed if `toDTO` has another shape. */
  getFields?(): object;
  /** The record to store. */
  onSave(): object;
}
