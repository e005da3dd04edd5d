/** A value of a dictionary. Which fields it has beside these depends on the dictionary. */
export interface DictionaryValue {
  id: string;
  name?: string;
  parent_id?: string | null;
  isFolder?: boolean;
  [field: string]: unknown;
}

export interface DictionaryOptions {
  dictionaryType: string;
  /** The text of a value's row, with marks such as "${name}". */
  template?: string;
}

export interface DictionarySource {
  getDictionariesByIds(ids: readonly string[]): Promise<readonly DictionaryOptions[]>;
  getDictionaryValuesByIds(type: string, ids: readonly string[]): Promise<readonly DictionaryValue[]>;
}
