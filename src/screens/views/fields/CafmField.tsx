import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { confirmedAction } from '~/components/dialogs/confirm/confirmedAction';
import { ButtonWithLabel } from '~/components/lists/items/ButtonWithLabel';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { getScreenType } from '~/components/root/getScreenType';
import type { FormFieldProps } from '~/screens/forms/custom-form/FormFieldProps';
import { words } from '~/screens/forms/custom-form/words';
import { type CafmFormData, type CafmMark, toMarks } from '../cafm/CafmFormData';
import { CafmUtils } from '../cafm/CafmUtils';
import { getSource } from '../cafm/getSource';
import type { ViewItem } from '../display/ViewItem';
import { DialogViewManager } from '../picker/DialogViewManager';
import { CafmDialog } from './CafmDialog';
import { CafmFieldPresenter } from './CafmFieldPresenter';
import { MissingLink } from './MissingLink';
import { useShownView } from './useShownView';
import type { GetView } from './ViewFieldPresenter';

/** Without marks, only the drawing. */
type Value = Partial<CafmFormData> | null;

interface Settings {
  viewId?: string;
  variables?: Readonly<Record<string, unknown>>;
}

/** Marks a place on a drawing, which is chosen from a view. */
export const CafmField = observer((props: FormFieldProps<Value, GetView>) => {
  const { schema, formData, idSchema, disabled = false, readonly = false, helperText } = props;
  const { viewId = '', variables = {} } = schema as Settings;
  const t = useTexts();
  const { isWideScreen } = getScreenType();
  const stored = formData?.document ?? null;
  const marks = useMemo(() => toMarks(formData ?? undefined), [formData]);

  function save(value: Value): void {
    props.onChange(value);
    props.onBlur(idSchema.$id, value);
  }

  const remove = useEffectEvent(() => save(null));
  const [presenter] = useState(
    () => new CafmFieldPresenter({ document: stored, disabled, getView: props.options!, onDelete: () => remove() }),
  );
  const { document, isOpenCafmDialog } = presenter;

  useEffect(() => presenter.setFieldData(stored, marks), [presenter, stored, marks, isOpenCafmDialog]);
  useEffect(() => presenter.setDisabled(disabled), [presenter, disabled]);
  const { place, show } = useShownView(presenter, viewId, !readonly);

  function choose(items: readonly ViewItem[]): void {
    presenter.onApply(items);
    const chosen = items[0] ?? null;
    if (!getSource(chosen)) save({ document: chosen });
  }

  function saveMarks(changed: readonly CafmMark[]): void {
    save(changed.length ? CafmUtils.toCafmFormData(changed, document) : { document });
    presenter.setIsOpenCafmDialog(false);
  }

  /** The marks would mean nothing on the drawing that somebody else has chosen meanwhile. */
  function apply(changed: readonly CafmMark[]): void {
    if (!stored || stored.id === document?.id) return saveMarks(changed);
    const question = { title: words.text('cafm.replaceDrawing') };
    void confirmedAction({ question, run: () => saveMarks(changed) });
  }

  /** A drawing that was chosen, but not marked, is forgotten. */
  function close(): void {
    presenter.setIsOpenCafmDialog(false);
    props.onBlur(idSchema.$id, formData);
  }

  return (
    <Box role="group" aria-label={schema.title} sx={{ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 1 }}>
      <ButtonWithLabel
        label={schema.title}
        required={props.required}
        buttonTitle={t('common:common.select')}
        showButton={!document && !marks.length}
        disabled={disabled || readonly}
        onClick={() => presenter.setIsOpenSelectDialog(true)}
      />
      {presenter.hasFailed && <LoadFailure onRetry={show} />}
      <Box ref={place} hidden={!stored || presenter.isMissing} />
      {stored && presenter.isMissing && (
        <MissingLink link={stored} disabled={disabled} onRemove={readonly ? undefined : presenter.onDeleteItem} />
      )}
      {helperText && <FormHelperText error={Boolean(props.rawErrors?.length)}>{helperText}</FormHelperText>}
      <DialogViewManager
        isOpen={presenter.isOpenSelectDialog}
        viewId={viewId}
        multiple={false}
        title={words.text('cafm.selectDrawing')}
        values={document ? [document] : []}
        variables={variables}
        onClose={() => presenter.setIsOpenSelectDialog(false)}
        onApply={choose}
      />
      {document && (
        <CafmDialog
          open={isOpenCafmDialog}
          title={typeof document.title === 'string' ? document.title : ''}
          url={getSource(document) ?? ''}
          shapes={presenter.marks}
          readonly={readonly || disabled}
          isWideScreen={isWideScreen}
          onClose={close}
          onChange={apply}
        />
      )}
    </Box>
  );
});
