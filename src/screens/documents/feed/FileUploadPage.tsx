import type { Ref } from 'react';
import { takeAccepted } from '~/components/files/takeAccepted';
import { SelectFileInput } from '~/components/files/SelectFileInput';

interface Props {
  /** The input that opens the choice of files when it is clicked. */
  fileRef: Ref<HTMLInputElement>;
  onAddFiles: (files: File[]) => unknown;
  /** In megabytes. */
  fileMaxSize: number;
}

/** Lets the user pick files, and refuses those that are too large. */
export const FileUploadPage = ({ fileRef, onAddFiles, fileMaxSize }: Props) => (
  <SelectFileInput
    multiple
    ref={fileRef}
    onSelectFile={(files) => onAddFiles(takeAccepted(files, { fileMaxSize, allowAllFormats: true }))}
  />
);
