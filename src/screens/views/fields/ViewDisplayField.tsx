import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import type { FormFieldProps } from '~/screens/forms/custom-form/FormFieldProps';
import { useShownView } from './useShownView';
import { ViewDisplayFieldPresenter } from './ViewDisplayFieldPresenter';
import type { GetView } from './ViewFieldPresenter';

interface Settings {
  viewId?: string;
  fields?: readonly string[];
  variables?: Readonly<Record<string, unknown>>;
}

/** A view may have thousands of items, and the rest of the form must stay within reach. */
const HEIGHT = 'min(60vh, 480px)';

/** The items of a view, narrowed by the values that the form gives. */
export const ViewDisplayField = observer((props: FormFieldProps<readonly object[], GetView>) => {
  const { schema, idSchema, required, rawErrors, helperText } = props;
  const { viewId = '', fields = [], variables = {} } = schema as Settings;
  const mirror = useEffectEvent(props.onUpdate);
  const [presenter] = useState(
    () =>
      new ViewDisplayFieldPresenter({
        getView: props.options!,
        fields,
        onChange: fields.length ? (items) => mirror(() => items) : undefined,
      }),
  );

  // A hook of the form may make the scheme anew at each change.
  const content = JSON.stringify(variables);
  const update = useEffectEvent(() => presenter.updateView(variables));
  useEffect(() => update(), [content]);
  const { place, show } = useShownView(presenter, viewId);

  return (
    <>
      <CustomLabel id={`${idSchema.$id}-label`} label={schema.title} required={required} />
      {presenter.isLoading && <SkeletonRows />}
      {presenter.hasFailed && <LoadFailure onRetry={show} />}
      <Box
        ref={place}
        role="group"
        aria-labelledby={`${idSchema.$id}-label`}
        tabIndex={0}
        sx={{ height: presenter.isDrawing ? HEIGHT : undefined, maxHeight: HEIGHT, overflowY: 'auto' }}
      />
      {helperText && <FormHelperText error={Boolean(rawErrors?.length)}>{helperText}</FormHelperText>}
    </>
  );
});
