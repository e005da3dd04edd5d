import type { FormScheme, SchemeField } from '../custom-form/FormScheme';
import type { ShownForm } from '../custom-form/ShownForm';

/** The group of fields that names a checklist. It is filled in once, at the creation. */
const COMMON = 'common';

const isCommon = (key: string) => key === COMMON;

/** Not every widget applies `readOnly`. */
function lock(field: SchemeField): SchemeField {
  if (!field.properties) return { ...field, readOnly: true, disabled: true };
  const inner = Object.entries(field.properties).map(([key, innerField]) => [key, lock(innerField)]);
  return { ...field, properties: Object.fromEntries(inner) as FormScheme['properties'] };
}

/** The form with its common fields only, without their heading. Undefined if it has none. */
export function toCreationForm({ id, title, scheme }: ShownForm): ShownForm | undefined {
  const { properties, required, order }: FormScheme = scheme ?? {};
  const common = properties?.[COMMON];
  if (!common) return undefined;
  const { title: _, ...withoutHeading } = common;
  const kept: FormScheme = {
    properties: { [COMMON]: withoutHeading },
    // The fields that are left out could never be filled in.
    required: required?.filter(isCommon),
    order: order?.filter(isCommon),
  };
  return { id, title, scheme: kept };
}

/** The whole form, whose common fields cannot be changed. */
export function toEditForm({ id, title, scheme }: ShownForm): ShownForm {
  const { properties = {}, ...rest }: FormScheme = scheme ?? {};
  const common = properties[COMMON];
  return { id, title, scheme: { ...rest, properties: { ...properties, ...(common && { [COMMON]: lock(common) }) } } };
}
