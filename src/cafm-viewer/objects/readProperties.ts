export interface ObjectProperty {
  name: string;
  category: string;
  nativeDataType: string;
  nativeValue: string;
  value: string;
}

/** A property as drawings and hosts give it. `native` wins over the flat fields. */
export interface PropertyRecord extends Partial<ObjectProperty> {
  name: string;
  value: string;
  native?: { dataType?: string; value?: string };
}

/** Every property gets all fields, empty if they are missing. What is not a list counts as an empty one. */
export function readProperties(records: readonly PropertyRecord[]): ObjectProperty[] {
  if (!Array.isArray(records)) return [];
  return (records as readonly PropertyRecord[]).map(({ native, name, category, value, ...flat }) => ({
    name: name || '',
    category: category || '',
    nativeDataType: (native ? native.dataType : flat.nativeDataType) || '',
    nativeValue: (native ? native.value : flat.nativeValue) || '',
    value: value || '',
  }));
}
