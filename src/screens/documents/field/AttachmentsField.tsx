import FormControl from '@mui/material/FormControl';
import FormHelperText from '@mui/material/FormHelperText';
import FormLabel from '@mui/material/FormLabel';
import { AppConfig } from '~/kernel/config/AppConfig';
import { useOnline } from '~/server/session/useOnline';
import type { DocumentValue } from './DocumentPresenter';
import { DocumentUploader } from './DocumentUploader';

export interface AttachmentsFieldProps {
  schema: { title?: string; canAddFile?: boolean };
  formData?: readonly DocumentValue[];
  disabled?: boolean;
  required?: boolean;
  rawErrors?: readonly string[];
  helperText?: string;
  idSchema: { $id: string };
  isMobileScreen?: boolean;
  onChange: (value: DocumentValue[]) => unknown;
  onUpdate: (update: (value?: readonly DocumentValue[]) => readonly DocumentValue[], isCompletion: boolean) => void;
  /** Makes the form check the field. */
  onBlur: (id: string, value: DocumentValue[]) => void;
}

const MAX_SIZE_MB = 50;
const NO_FILES: readonly DocumentValue[] = [];

const idOf = (value: DocumentValue) => (typeof value === 'string' ? value : value.id);
const findSame = (values: readonly DocumentValue[], value: DocumentValue) =>
  values.find((other) => idOf(value) && idOf(other) === idOf(value));

/** Scripts and other programs may store more of a file in the form, such as a caption. */
function keepRest(stored: DocumentValue | undefined, file: DocumentValue): DocumentValue {
  if (typeof stored !== 'object') return file;
  // A colleague's photo may have been on its way when the field last looked, and complete in the form since.
  return typeof file === 'string' || !file.url ? stored : { ...stored, ...file };
}

/** The field of a form that holds files. */
export function AttachmentsField({
  schema: { title, canAddFile = true },
  formData = NO_FILES,
  disabled,
  required,
  rawErrors = [],
  helperText,
  idSchema: { $id },
  isMobileScreen,
  onChange,
  onUpdate,
  onBlur,
}: AttachmentsFieldProps) {
  const isOnline = useOnline();
  return (
    <FormControl component="fieldset" fullWidth error={rawErrors.length > 0} disabled={disabled}>
      <FormLabel component="legend" required={required} sx={{ mb: 1 }}>
        {title}
      </FormLabel>
      <DocumentUploader
        values={formData}
        fileMaxSize={AppConfig.maxAttachmentSize || MAX_SIZE_MB}
        disabled={disabled}
        canAddFile={canAddFile}
        withUploadingCheck={isOnline}
        isMobileScreen={isMobileScreen}
        onChange={async (files) => {
          const value = files.map((file) => keepRest(findSame(formData, file), file));
          await onChange(value);
          onBlur($id, value);
        }}
        onComplete={(files) =>
          onUpdate((value = []) => value.map((file) => keepRest(file, findSame(files, file) ?? file)), true)
        }
      />
      {helperText && <FormHelperText>{helperText}</FormHelperText>}
    </FormControl>
  );
}
