import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { ButtonWithLabel } from '~/components/lists/items/ButtonWithLabel';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { OpeningBar } from '~/screens/forms/instances/OpeningBar';
import type { FormFieldProps } from '~/screens/forms/custom-form/FormFieldProps';
import type { ViewItem } from '../display/ViewItem';
import { DialogViewManager } from '../picker/DialogViewManager';
import { MissingLink } from './MissingLink';
import { useShownView } from './useShownView';
import { type GetView, ViewFieldPresenter } from './ViewFieldPresenter';

interface Settings {
  viewId?: string;
  multiple?: boolean;
  fields?: readonly string[];
  initData?: object;
  autoUpdate?: boolean;
  canCreate?: boolean;
  variables?: Readonly<Record<string, unknown>>;
}

const NOTHING: readonly never[] = [];

/** Links items of a view to the form: they are picked from the view, or created from here. */
export const ViewField = observer((props: FormFieldProps<readonly ViewItem[], GetView>) => {
  const { schema, formData: links = NOTHING, idSchema, disabled = false, readonly = false, helperText } = props;
  const { viewId = '', multiple = false, fields = NOTHING, initData = {}, variables, ...settings } = schema as Settings;
  const t = useTexts();

  const change = useEffectEvent((next: readonly ViewItem[]) => {
    props.onChange(next);
    props.onBlur(idSchema.$id, next);
  });
  const update = useEffectEvent(props.onUpdate);
  const [presenter] = useState(
    () =>
      new ViewFieldPresenter({
        getView: props.options!,
        fields,
        autoUpdate: Boolean(settings.autoUpdate),
        onChange: (next) => change(next),
        onUpdate: (next) => update(next),
      }),
  );
  const { isOpen, canCreate, isListLoading, hasFailed } = presenter;

  useEffect(() => presenter.setFieldData(links), [presenter, links]);
  useEffect(() => presenter.setDisabled(disabled), [presenter, disabled]);
  const { place, show } = useShownView(presenter, viewId, !readonly);

  const select = {
    buttonTitle: t('common:common.select'),
    disabled: disabled || readonly,
    onClick: () => presenter.open(),
  };
  const create = {
    buttonTitle: t('common:common.create'),
    disabled: disabled || !canCreate,
    onClick: () => presenter.onClickAdd(initData),
  };
  const buttons = settings.canCreate && !readonly ? [create, select] : [select];
  const missing = links.filter(presenter.isMissing);
  const hasButtons = multiple || !links.length;

  return (
    <Box role="group" aria-label={schema.title} sx={{ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 1 }}>
      <Box
        sx={{
          display: 'grid',
          gridTemplateColumns: { sm: `repeat(${buttons.length}, minmax(0, 1fr))` },
          alignItems: 'end',
          gap: 1,
        }}
      >
        {(hasButtons ? buttons : [select]).map((button, index) => (
          <ButtonWithLabel
            key={button.buttonTitle}
            {...button}
            label={index ? undefined : schema.title}
            required={props.required}
            showButton={hasButtons}
          />
        ))}
      </Box>
      {isListLoading && links.length > 0 && <SkeletonRows />}
      {hasFailed && <LoadFailure onRetry={show} />}
      <Box ref={place} hidden={links.length === missing.length} />
      {missing.map((link) => (
        <MissingLink
          key={link.id}
          link={link}
          disabled={disabled}
          onRemove={readonly ? undefined : presenter.onDeleteItem}
        />
      ))}
      {helperText && <FormHelperText error={Boolean(props.rawErrors?.length)}>{helperText}</FormHelperText>}
      <OpeningBar presenter={presenter} />
      <DialogViewManager
        isOpen={isOpen}
        viewId={viewId}
        multiple={multiple}
        title={schema.description || schema.title}
        values={links}
        variables={variables}
        onClose={() => presenter.close()}
        onApply={(items) => props.onChange(items.map(presenter.toFormDataItem))}
      />
    </Box>
  );
});
