import type { FieldProps, RegistryFieldsType, RJSFSchema } from '@rjsf/utils';
import { type ComponentType, lazy, Suspense, useMemo } from 'react';
import { logFailure } from '~/server/rest/failures/logFailure';
import { translate } from '~/i18n/translate';
import { getScreenType } from '~/components/root/getScreenType';
import { CUSTOM_JSON_FORM_TYPE } from './CUSTOM_JSON_FORM_TYPE';
import type { CustomFormField } from './CustomFormField';
import type { FormContext } from './FormContext';
import type { FormFieldComponent, FormFieldProps } from './FormFieldProps';
import { ChecklistField } from './fields/ChecklistField';
import { SelectDictionaryField } from './fields/SelectDictionaryField';
import { SelectUserField } from './fields/SelectUserField';
import { getHelperText } from './widgets/widgetLook';

type FieldComponent = ComponentType<FormFieldProps>;

const LOAD_AGAIN_AFTER_MS = 3000;
const DrawsNothing = () => null;

/** A value as the field can draw it. The type of a field can have changed since the form was filled in. */
function toDrawable(type: RJSFSchema['type'], value: unknown): unknown {
  if (value === undefined || value === null) return undefined;
  if (type !== 'array' || (Array.isArray(value) && !value.includes(null))) return value;
  return [value].flat().filter((item) => item !== null);
}

/** Makes a field of the renderer, which passes the place of a value along with each change. */
function toRendererField(component: FormFieldComponent) {
  const Component = component as FieldComponent;
  return function CustomField({ fieldPathId, uiSchema, schema, formData, rawErrors, onChange, ...props }: FieldProps) {
    const { type } = schema;
    const formContext = props.registry.formContext as FormContext;
    const value = useMemo(() => toDrawable(type, formData), [type, formData]);
    return (
      <Component
        schema={schema as FormFieldProps['schema']}
        formData={value}
        idSchema={fieldPathId}
        required={props.required}
        disabled={props.disabled}
        readonly={props.readonly}
        rawErrors={rawErrors}
        helperText={getHelperText({ schema, rawErrors })}
        isMobileScreen={getScreenType().isMobileScreen}
        options={uiSchema?.options}
        onChange={(next) => onChange(next, fieldPathId.path)}
        onUpdate={(update, isCompletion) => {
          const { path } = fieldPathId;
          formContext.updateField({ path, update: (stored) => update(toDrawable(type, stored)), isCompletion });
        }}
        onBlur={props.onBlur}
        onFocus={props.onFocus}
      />
    );
  };
}

const FIELDS = {
  [CUSTOM_JSON_FORM_TYPE.USER]: toRendererField(SelectUserField as FormFieldComponent),
  [CUSTOM_JSON_FORM_TYPE.DICTIONARY]: toRendererField(SelectDictionaryField as FormFieldComponent),
  [CUSTOM_JSON_FORM_TYPE.CHECKLIST]: toRendererField(ChecklistField as FormFieldComponent),
  // Other folders draw these. Until they do, the fields take no room and keep their values.
  [CUSTOM_JSON_FORM_TYPE.ATTACHMENTS]: DrawsNothing,
  [CUSTOM_JSON_FORM_TYPE.FEED]: DrawsNothing,
  [CUSTOM_JSON_FORM_TYPE.FORGE]: DrawsNothing,
  [CUSTOM_JSON_FORM_TYPE.CAFM]: DrawsNothing,
  [CUSTOM_JSON_FORM_TYPE.VIEW]: DrawsNothing,
  [CUSTOM_JSON_FORM_TYPE.VIEW_DISPLAY]: DrawsNothing,
  [CUSTOM_JSON_FORM_TYPE.STATUS]: DrawsNothing,
} satisfies RegistryFieldsType;

export type FieldName = keyof typeof FIELDS;

/** A download that fails, as without a connection, must not take the whole form off the screen. */
async function download(field: CustomFormField): Promise<{ default: FieldComponent }> {
  try {
    return { default: (await field.load()) as FieldComponent };
  } catch (failure) {
    logFailure(`the field "${field.fieldName}" could not be loaded`, failure);
    await new Promise((resolve) => setTimeout(resolve, LOAD_AGAIN_AFTER_MS));
    return download(field);
  }
}

/** Kept, or a form would load its fields anew each time it opens. */
const loaded = new WeakMap<CustomFormField, ComponentType<FieldProps>>();

function loadField(field: CustomFormField): ComponentType<FieldProps> {
  const known = loaded.get(field);
  if (known) return known;
  const Field = toRendererField(lazy(() => download(field)));
  const component = (props: FieldProps) => (
    <Suspense fallback={translate.getTranslate('loading.title')}>
      <Field {...props} />
    </Suspense>
  );
  loaded.set(field, component);
  return component;
}

/** What draws the values that no simple widget can, by the name of the field. */
export const getCustomFields = (extraFields: Iterable<CustomFormField>): RegistryFieldsType => ({
  ...FIELDS,
  ...Object.fromEntries(
    [...extraFields].filter(({ isOn }) => isOn?.() ?? true).map((field) => [field.fieldName, loadField(field)]),
  ),
});
