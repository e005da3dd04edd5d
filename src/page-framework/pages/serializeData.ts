type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

const WORDS: Readonly<Record<string, unknown>> = { null: null, true: true, false: false };

function valueOf(field: Field, fields: readonly Field[], name: string): unknown {
  if (field.type === 'checkbox') return (field as HTMLInputElement).checked;
  if (field.type !== 'radio') return field.value;
  const radios = fields.filter((other) => other.type === 'radio' && nameOf(other) === name) as HTMLInputElement[];
  return radios.find(({ checked }) => checked)?.value;
}

const nameOf = (field: Field) => field.name || field.dataset.name || '';

/** Reads the fields inside an element by name; of two with one name the first counts. */
export function serializeData(form: Element): Record<string, unknown> {
  const fields = [...form.querySelectorAll<Field>('input, select, textarea')];
  const values = new Map<string, unknown>();
  for (const field of fields) {
    const name = nameOf(field);
    if (!name || values.has(name)) continue;
    const value = valueOf(field, fields, name);
    values.set(name, typeof value === 'string' && Object.hasOwn(WORDS, value) ? WORDS[value] : value);
  }
  return Object.fromEntries(values);
}
