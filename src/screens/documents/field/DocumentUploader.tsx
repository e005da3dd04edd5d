import { compareStructural, reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { FileUploader } from '~/components/files/FileUploader';
import { DocumentEvents } from '~/vocabulary/events/entities/DocumentEvents';
import { DocumentPresenter, type DocumentValue } from './DocumentPresenter';

const { onCreated, onUpdated } = DocumentEvents;

interface Props {
  values: readonly DocumentValue[];
  /** In megabytes. */
  fileMaxSize: number;
  disabled?: boolean;
  /** Off while the server cannot be reached: the value then names documents by their ids. */
  withUploadingCheck: boolean;
  canAddFile?: boolean;
  isMobileScreen?: boolean;
  onChange: (value: DocumentValue[]) => unknown;
  /** For the details of a document whose file has arrived: nobody has edited anything. */
  onComplete: (value: DocumentValue[]) => unknown;
}

/** The files of a form's field, with a box to add more. */
export const DocumentUploader = observer(({ values, withUploadingCheck, onChange, onComplete, ...uploader }: Props) => {
  const [presenter] = useState(() => new DocumentPresenter());
  const report = useRef({ onChange, onComplete });
  report.current = { onChange, onComplete };
  // Before `setValues`, which reads the same documents at the first showing.
  useEffect(() => void presenter.readMissing(), [presenter, withUploadingCheck]);
  useEffect(() => void presenter.setValues(values), [presenter, values]);
  // A colleague's phone sends the form first, and its photos after it.
  useEffect(
    () =>
      followEvents([onlyIf([onCreated, onUpdated], ({ id }) => presenter.isMissing(id))], () =>
        presenter.readMissing(),
      ),
    [presenter],
  );
  useEffect(
    () =>
      reaction(
        () => {
          const isComplete = withUploadingCheck || !presenter.documents.length;
          const value = isComplete ? [...presenter.items] : presenter.documents;
          return presenter.isInForm(value) ? undefined : value;
        },
        (value) => value && report.current[presenter.isCompleted(value) ? 'onComplete' : 'onChange'](value),
        { equals: compareStructural, fireImmediately: true },
      ),
    [presenter, withUploadingCheck],
  );
  useEffect(() => () => presenter.unmount(), [presenter]);

  return (
    <FileUploader
      {...uploader}
      documentList={presenter.renderItems}
      uploadingFilesIds={[...presenter.uploads.keys()]}
      getUploadingFilesMapByIds={(ids) => presenter.uploadingFilesByIds(ids)}
      onAddFiles={(files) => presenter.addFiles(files)}
      onRemoveDocument={(id) => presenter.removeDocumentById(id)}
    />
  );
});
