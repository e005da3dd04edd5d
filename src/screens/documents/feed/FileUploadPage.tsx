import type { Ref } from 'react';
import { findRefusal, toRefusalText } from '~/components/files/findRefusal';
import { SelectFileInput } from '~/components/files/SelectFileInput';
import { Notify } from '~/components/notices/Notify';

interface Props {
  /** The input that opens the choice of files when it is clicked. */
  fileRef: Ref<HTMLInputElement>;
  onAddFiles: (files: File[]) => unknown;
  /** In megabytes. */
  fileMaxSize: number;
}

/** Lets the user pick files. Those that are too large are refused, each with a notice. */
export function FileUploadPage({ fileRef, onAddFiles, fileMaxSize }: Props) {
  function add(files: readonly File[]): void {
    const limits = { fileMaxSize, allowAllFormats: true };
    const accepted = files.filter((file) => {
      const refusal = findRefusal(file, limits);
      if (refusal) Notify.error(toRefusalText(refusal, limits));
      return !refusal;
    });
    onAddFiles(accepted);
  }
  return <SelectFileInput multiple ref={fileRef} onSelectFile={add} />;
}
