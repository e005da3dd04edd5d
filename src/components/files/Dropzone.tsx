import Box from '@mui/material/Box';
import type { ReactNode } from 'react';
import { type FileRejection, useDropzone } from 'react-dropzone';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { type FileLimits, tellOfRefused } from './takeAccepted';

export interface DropzoneProps extends FileLimits {
  onAddFiles: (files: File[]) => unknown;
  /** They count towards `maxFilesAmount`. */
  addedFilesAmount?: number;
  disabled?: boolean;
  className?: string;
  /** What the user sees of the zone. */
  children?: ReactNode;
}

/** The library asks for a type, but only the extensions are to count: browsers know no type for drawings. */
const ANY_TYPE = 'application/x-file';

/** Takes files that are dropped on it, or picked after a click, and tells which it refuses. */
export function Dropzone({
  onAddFiles,
  addedFilesAmount = 0,
  disabled = false,
  className,
  children,
  ...limits
}: DropzoneProps) {
  const { fileMaxSize, maxFilesAmount, acceptedFormats = FileUtils.DEFAULT_FORMATS, allowAllFormats } = limits;

  function onDrop(accepted: File[], rejected: FileRejection[]): void {
    tellOfRefused(
      rejected.flatMap(({ file, errors }) => errors.map(({ code }) => ({ file, code }))),
      limits,
    );
    onAddFiles(accepted);
  }

  const { getRootProps, getInputProps, isDragActive } = useDropzone({
    onDrop,
    disabled,
    accept: allowAllFormats ? undefined : { [ANY_TYPE]: [...acceptedFormats] },
    maxSize: fileMaxSize * FileUtils.BYTES_IN_MEGABYTE,
    // Zero would mean no limit; a full zone is disabled by its owner.
    maxFiles: maxFilesAmount === undefined ? 0 : Math.max(1, maxFilesAmount - addedFilesAmount),
  });
  return (
    <Box
      {...getRootProps({ className, role: 'button' })}
      aria-disabled={disabled}
      sx={{ height: 1, cursor: disabled ? 'default' : 'pointer', ...(isDragActive && { bgcolor: 'action.hover' }) }}
    >
      <input {...getInputProps({ style: { display: 'none' } })} />
      {children}
    </Box>
  );
}
