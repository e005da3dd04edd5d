import type { ChangeEvent, Ref } from 'react';

interface Props {
  id?: string;
  onSelectFile: (files: File[]) => unknown;
  multiple?: boolean;
  disabled?: boolean;
  acceptType?: string;
  ref?: Ref<HTMLInputElement>;
}

export function SelectFileInput({ onSelectFile, acceptType, ...input }: Props) {
  function onChange({ target }: ChangeEvent<HTMLInputElement>): void {
    const files = [...(target.files ?? [])];
    // Otherwise the same file could not be picked again.
    target.value = '';
    if (files.length) onSelectFile(files);
  }
  return <input {...input} hidden type="file" accept={acceptType} onChange={onChange} />;
}
