import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import { observer } from 'mobx-react-lite';
import { useMemo, useRef, useState } from 'react';
import { mergeById } from '~/kernel/values/objects/mergeById';
import { useOnline } from '~/server/session/useOnline';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ForgeDocument } from '~/entities/forge-document/ForgeDocument';
import { ButtonWithLabel } from '~/components/lists/items/ButtonWithLabel';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { getScreenType } from '~/components/root/getScreenType';
import type { ForgeObject } from '~/vocabulary/events/plans/ForgeEvents';
import type { FormFieldProps } from '../custom-form/FormFieldProps';
import { words } from '../custom-form/words';
import { type ForgeFieldValue, NO_VALUE, parseForgeFieldValue } from './ForgeFieldValue';
import type { ForgePosition } from './ForgeLibrary';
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
  /** The model in the viewer. The form learns of it only with the first picked object. */
  const [opened, setOpened] = useState<ForgeModel>();
  /** The objects as the viewer has reported them last. */
  const picked = useRef<readonly ForgeObject[]>([]);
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

  function open(chosen: ForgeModel): void {
    picked.current = chosen.id === value.documentId ? value.forgeObjects : [];
    setOpened(chosen);
  }

  /** The viewer knows nothing of what others have picked since it was opened, or have replaced by another model. */
  function pick(objects: readonly ForgeObject[], camera: ForgePosition): void {
    const { id: documentId } = opened!;
    const latest = documentId === value.documentId ? value.forgeObjects : picked.current;
    const merged = mergeById(picked.current, latest, objects) as ForgeObject[];
    picked.current = objects;
    void change({ forgeObjects: merged, documentId, position: camera });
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
            onOpen={() => open(model)}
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
          open(chosen);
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
          onChange={pick}
        />
      )}
    </div>
  );
});
