import { observer } from 'mobx-react-lite';
import { AttachmentUtils } from '~/entities/attachment/AttachmentUtils';
import { DialogContentLayout } from '~/components/dialogs/DialogContentLayout';
import { FileUploaderV2 } from '~/components/files/FileUploaderV2';
import { RowsState } from '../rows/RowsState';
import { toMenuActions } from '../rows/toMenuActions';
import type { TaskTabProps } from '../TaskTabProps';
import type { TaskFilesFlatSelectionPresenter } from './TaskFilesFlatSelectionPresenter';

interface Props extends TaskTabProps {
  presenter: TaskFilesFlatSelectionPresenter;
}

/** The task's photos and files. */
export const FilesTab = observer(({ presenter, ...frame }: Props) => {
  const { items, uploadingFiles, canAddFile, isLoading, hasFailed } = presenter;
  return (
    <DialogContentLayout
      {...frame}
      content={
        <FileUploaderV2
          items={items}
          toActions={({ actions }) => toMenuActions(actions)}
          fileMaxSize={AttachmentUtils.maxAttachmentSize}
          canAddFile={canAddFile}
          onAddFiles={(files) => presenter.addFiles(files)}
          onTakePhoto={(callback) => presenter.onTakePhoto(callback)}
          uploadingFilesIds={[...uploadingFiles.keys()]}
          getUploadingFilesMapByIds={(ids) => presenter.uploadingFilesByIds(ids)}
          onImageClick={(id) => presenter.onImageClick(id)}
          emptyList={(isLoading || hasFailed) && <RowsState presenter={presenter} />}
        />
      }
    />
  );
});
