import type { IChangeEvent } from '@rjsf/core/lib/components/Form.js';
import { englishStringTranslator, type RJSFSchema, TranslatableString } from '@rjsf/utils';
import equal from 'fast-deep-equal';
import { observer } from 'mobx-react-lite';
import {
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useId,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { tabbable } from 'tabbable';
import { Helper } from '~/kernel/Helper';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { EmptyText } from '~/components/lists/EmptyText';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { Notify } from '~/components/notices/Notify';
import { DataBoundary } from '~/components/root/DataBoundary';
import { Skeletons } from '~/components/icons/Skeletons';
import { clearEmptyFields, type FormData, keepEmptied, keepGroups } from './clearEmptyFields';
import { CustomFormPresenter } from './CustomFormPresenter';
import { CustomFormUIController } from './CustomFormUIController';
import { findFieldsTo, type FormError } from './findErrors';
import { fitRows } from './fitRows';
import { FormRenderer } from './FormRenderer';
import { formValidator } from './formValidator';
import { getCustomFields } from './getCustomFields';
import { getCustomWidgets } from './getCustomWidgets';
import { protectAnswers } from './protectAnswers';
import type { FoundForm, ShownForm } from './ShownForm';
import { ArrayFieldItemTemplate } from './templates/ArrayFieldItemTemplate';
import { ArrayFieldTemplate } from './templates/ArrayFieldTemplate';
import { FieldTemplate } from './templates/FieldTemplate';
import { HAS_ERROR } from './templates/HAS_ERROR';
import { ObjectFieldTemplate } from './templates/ObjectFieldTemplate';
import { type FieldUpdate, updateField } from './updateField';
import { watchPress } from './watchPress';
import { words } from './words';

export interface CustomFormHandle {
  /** Checks the whole form, then calls `onSubmit` or `onError`. */
  submit: () => void;
  /** For a form that may be saved with errors. Returns false, and shows the field, if a value is only half typed. */
  validateTyped: () => boolean;
}

export interface CustomFormProps {
  /** The form to read, unless `formSchema` is given. */
  formId?: string;
  /** The form itself. Another scheme replaces the one that is shown, and the user goes on typing. */
  formSchema?: ShownForm;
  /** The caller keeps the data, and passes back what `onChange` reports. If it does not, the edit is taken back. */
  formData?: FormData;
  /** For a stored item: its answers may stay if their options had been removed before. */
  found?: FoundForm;
  /**
   * Gets the data without its empty values, save for null in place of a default. `isEdit` is false when only the
   * defaults of the fields were added, or when a field has changed its value by itself, as `update` tells.
   */
  onChange: (data: FormData, isEdit: boolean, update?: FieldUpdate) => void;
  onSubmit: (data: FormData) => void;
  onError?: (errors: readonly FormError[]) => void;
  /** The form can be filled in: it has been read, and so has what its fields choose from. */
  onLoad?: () => void;
  formRef?: Ref<CustomFormHandle>;
  /** Shown until the form is ready. */
  loader?: ReactNode;
  className?: string;
  /** Drawn at the end of the form. */
  children?: ReactNode;
}

/**
 * By itself, the renderer would give a new form the first option of every choice, and "no" in every required check box.
 * A field that asks for a photo or a person would get an empty one, and count as filled in.
 */
const DEFAULTS = {
  constAsDefaults: 'never',
  requiredBooleanDefault: 'skip',
  arrayMinItems: { computeSkipPopulate: (_: unknown, { items }: RJSFSchema) => !items },
} as const;
const SAVE_BUTTON_PX = 48;
const TEMPLATES = {
  FieldTemplate,
  ObjectFieldTemplate,
  ArrayFieldTemplate,
  ArrayFieldItemTemplate,
  // A field of a type that this version does not know keeps its value.
  UnsupportedFieldTemplate: () => null,
};

/** The renderer names the possible shapes of a value by their numbers, in English. */
const translateString: typeof englishStringTranslator = (text, params = []) =>
  text === TranslatableString.OptionPrefix || text === TranslatableString.TitleOptionPrefix
    ? words.text('option', { number: params.at(-1) })
    : englishStringTranslator(text, params);

/** To try again would not help until somebody, or a hook, has changed the scheme. */
const NoForm = () => <EmptyText title={words.text('cannotBeShown')} style={{ padding: '48px 16px' }} />;

/** A form of the organisation, ready to be filled in. */
export const CustomForm = observer((props: CustomFormProps) => {
  const { formId, formSchema, formData, formRef, loader = <Skeletons />, className, children } = props;
  const [presenter] = useState(() => new CustomFormPresenter());
  const [widgets] = useState(getCustomWidgets);
  const [fields] = useState(() => getCustomFields(CustomFormUIController.getAdditionalFields().values()));
  const [press] = useState(watchPress);
  // A linked item is created over the form that links to it, and may have fields of the same names.
  const idPrefix = useId().replaceAll('_', '');
  const [failedSubmits, setFailedSubmits] = useState(0);
  const renderer = useRef<FormRenderer>(null);
  const kept = useRef(formData);
  /** A script of the form has taken the last edit back, and the screen still shows it. */
  const isSetBack = useRef(false);
  useLayoutEffect(() => {
    kept.current = formData;
    presenter.found = props.found;
    presenter.onUpdateField = (update) => props.onChange(updateField(formData ?? {}, update), false, update);
  });
  const { isJsonFormReady, hasFailed, schema, uiSchema, errorSchema } = presenter;
  const shown = useMemo(() => fitRows(formData, schema) as FormData | undefined, [formData, schema]);

  const open = useEffectEvent(() => presenter.init(formId, formSchema));
  const reportReady = useEffectEvent(() => props.onLoad?.());
  const showError = useEffectEvent(() => showFirstError(renderer.current, getTitles(presenter.errors, schema, shown)));
  useEffect(() => press.start(), [press]);
  useEffect(() => open(), [formId]);
  useEffect(() => {
    if (formSchema) presenter.updateFormSchema(formSchema);
  }, [presenter, formSchema]);
  useEffect(() => {
    if (isJsonFormReady) reportReady();
  }, [isJsonFormReady]);
  useEffect(() => {
    if (failedSubmits) showError();
  }, [failedSubmits]);
  useImperativeHandle(
    formRef,
    () => ({
      submit: () => renderer.current?.submit(),
      validateTyped() {
        const isValid = presenter.validateTyped();
        if (!isValid) setFailedSubmits((count) => count + 1);
        return isValid;
      },
    }),
    [presenter],
  );

  function report(reported: FormData, isEdit: boolean): void {
    const data = keepGroups(reported, schema, shown) as FormData;
    const entered = Object.entries(keepEmptied(clearEmptyFields(data), schema, data) as FormData);
    // What has not been edited stays as it is stored.
    const cleaned = Object.fromEntries(
      entered.map(([key, value]) => [key, equal(value, shown?.[key]) ? formData?.[key] : value]),
    );
    if (equal(cleaned, formData)) return;
    isSetBack.current = false;
    props.onChange(cleaned, isEdit);
    if (!isEdit) return;
    queueMicrotask(() => {
      // A caller that keeps its data has refused the edit, which must not look as if it were part of it.
      if (kept.current === formData) renderer.current?.setState({ formData: shown });
      else isSetBack.current = equal(kept.current, formData);
    });
  }

  function change({ formData: data }: IChangeEvent<FormData>, id?: string): void {
    // The renderer adds defaults while it is being drawn, when a caller must not change its state.
    if (id === undefined) return queueMicrotask(() => report(data ?? {}, false));
    report(data ?? {}, true);
    if (presenter.hasErrors(id)) presenter.validateField(id, data ?? {});
  }

  /** Waits for the changes that are still on their way: a widget reports a change and leaves the field at once. */
  function leave(id: string): void {
    press.afterPress(() => {
      const form = renderer.current;
      // Not sooner: a script that trims texts would take the blank after each word.
      const stored = isSetBack.current ? { formData: fitRows(kept.current, schema) as FormData } : null;
      isSetBack.current = false;
      form?.setState(stored, () => presenter.validateField(id, form.state.formData));
    });
  }

  function submit({ formData: data = {} }: IChangeEvent<FormData>): void {
    if (presenter.validate(data)) return props.onSubmit(data);
    setFailedSubmits((count) => count + 1);
    props.onError?.(presenter.errors);
  }

  if (!isJsonFormReady) {
    if (presenter.isMissing) return <NoForm />;
    return hasFailed ? <LoadFailure onRetry={() => presenter.convert()} /> : loader;
  }
  return (
    <DataBoundary data={schema} fallback={NoForm}>
      <FormRenderer
        ref={renderer}
        className={className}
        idPrefix={idPrefix}
        schema={protectAnswers(schema, shown)}
        uiSchema={uiSchema}
        formData={shown}
        validator={formValidator}
        widgets={widgets}
        fields={fields}
        templates={TEMPLATES}
        formContext={presenter.formContext}
        translateString={translateString}
        experimental_defaultFormStateBehavior={DEFAULTS}
        // The presenter checks the data, a field at a time or all of it.
        noValidate
        extraErrors={errorSchema}
        noHtml5Validate
        showErrorList={false}
        onChange={change}
        onBlur={leave}
        onSubmit={submit}
      >
        {children ?? <></>}
      </FormRenderer>
    </DataBoundary>
  );
});

/** The titles of the wrong fields. Those that the organisation has hidden are not in the schema. */
function getTitles(errors: readonly FormError[], schema: RJSFSchema, data: unknown): string[] {
  return [...new Set(errors.flatMap(({ path }) => findFieldsTo(path, schema, data).at(-1)?.title || []))];
}

function showFirstError(form: FormRenderer | null, titles: readonly string[]): void {
  const element = form?.formElement.current as HTMLElement | null | undefined;
  // A field can draw nothing, and still be required: phones, for instance, have no views.
  const field = [...(element?.querySelectorAll(`.${HAS_ERROR}`) ?? [])].find((place) => place.getClientRects().length);
  if (!field) {
    const text = [words.text('checkErrors'), escapeHtml(titles.join(', '))].filter(Boolean).join(': ');
    Notify.error(text, { style: { marginBottom: SAVE_BUTTON_PX } });
    return;
  }
  // A screen reader then says what is wrong. On a touch screen the keyboard would open over the message.
  if (!Helper.isMobile) tabbable(field)[0]?.focus({ preventScroll: true });
  field.scrollIntoView({ behavior: 'smooth', block: 'center', inline: 'center' });
}
