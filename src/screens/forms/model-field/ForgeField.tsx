import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { useOnline } from '~/server/session/useOnline';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ForgeDocument } from '~/entities/forge-document/ForgeDocument';
import { ButtonWithLabel } from '~/components/lists/items/ButtonWithLabel';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { getScreenType } from '~/components/root/getScreenType';
import type { FormFieldProps } from '../custom-form/FormFieldProps';
import { words } from '../custom-form/words';
import { type ForgeFieldValue, NO_VALUE, parseForgeFieldValue } from './ForgeFieldValue';
import type { ForgeModel } from './ForgeViewerPresenter';
import { ModelCard } from './ModelCard';
import { PickedObjects } from './PickedObjects';
import { SelectForgeDocumentDialog } from './SelectForgeDocumentDialog';
import { ViewerDialog } from './ViewerDialog';

type Props = FormFieldProps<string | null, { forgeDocuments?: readonly ForgeDocument[] }>;

/** Binds a form to objects of a 3-D model. */
export const ForgeField = observer((props: Props) => {
  const { schema, formData, options, idSchema, disabled, required, onChange, onBlur } = props;
  const { forgeDocuments } = options ?? {};
  const { isMobileScreen, isTabletScreen } = getScreenType();
  const isOnline = useOnline();
  const isLocked = disabled || !isOnline;
  const [isChoosing, setIsChoosing] = useState(false);
  /** In the viewer. The form learns of a model only with the first object. */
  const [opened, setOpened] = useState<ForgeModel>();
  const models = useMemo(() => EntityMapper.toPlainObjects(forgeDocuments ?? []) as ForgeModel[], [forgeDocuments]);
  const value = useMemo(() => parseForgeFieldValue(formData), [formData]);
  const model = opened ?? models.find(({ id }) => id === value.documentId);
  // The value may name a model that is gone. Its objects mean nothing in the one that is chosen instead.
  const { forgeObjects, position } = !model || model.id === value.documentId ? value : NO_VALUE;

  async function change(changed: ForgeFieldValue | null): Promise<void> {
    const text = changed && JSON.stringify(changed);
    await onChange(text);
    onBlur(idSchema.$id, text);
  }

  return (
    <div>
      {model ? (
        <>
          <CustomLabel label={schema.title} required={required} />
          <ModelCard
            filename={model.filename ?? ''}
            objects={forgeObjects}
            disabled={isLocked}
            onOpen={() => setOpened(model)}
            onDelete={() => void change(null)}
          />
        </>
      ) : (
        <>
          <ButtonWithLabel
            label={schema.title}
            required={required}
            buttonTitle={words.text('selectObject')}
            disabled={isLocked}
            onClick={() => setIsChoosing(true)}
          />
          {/* Without a connection the models are unknown, but somebody on the site looks for the place. */}
          {forgeObjects.length > 0 && (
            <Box sx={{ mt: 1 }}>
              <PickedObjects objects={forgeObjects} />
            </Box>
          )}
        </>
      )}
      {!isOnline && <FormHelperText>{words.text('selectObjectError')}</FormHelperText>}
      {props.helperText && <FormHelperText error={Boolean(props.rawErrors?.length)}>{props.helperText}</FormHelperText>}
      <SelectForgeDocumentDialog
        isOpen={isChoosing}
        documents={models}
        isMobileScreen={isMobileScreen}
        isTabletScreen={isTabletScreen}
        onClose={() => setIsChoosing(false)}
        onChange={(chosen) => {
          setIsChoosing(false);
          setOpened(chosen);
        }}
      />
      {opened && (
        <ViewerDialog
          open
          model={opened}
          forgeObjects={forgeObjects}
          position={position ?? null}
          fullScreen={isMobileScreen || isTabletScreen}
          onClose={() => setOpened(undefined)}
          onChange={(objects, camera) =>
            void change({ forgeObjects: objects, documentId: opened.id, position: camera })
          }
        />
      )}
    </div>
  );
});
