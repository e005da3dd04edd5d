import { observer } from 'mobx-react-lite';
import { AttachmentUtils } from '~/entities/attachment/AttachmentUtils';
import { DialogContentLayout } from '~/components/dialogs/parts/DialogContentLayout';
import { FileUploaderV2 } from '~/components/files/FileUploaderV2';
import { RowsState } from '../rows/RowsState';
import { toMenuActions } from '../rows/toMenuActions';
import type { TaskTabProps } from '../TaskTabProps';
import type { TaskFileRow, TaskFilesFlatSelectionPresenter } from './TaskFilesFlatSelectionPresenter';

interface Props extends TaskTabProps {
  presenter: TaskFilesFlatSelectionPresenter;
}

/** One function for all drawings: a new one would draw every row again. */
const toActions = ({ actions }: TaskFileRow) => toMenuActions(actions);

/** The task's photos and files. */
export const FilesTab = observer(({ presenter, ...frame }: Props) => {
  const { items, uploadingFiles, canAddFile, isLoading, hasFailed } = presenter;
  return (
    <DialogContentLayout
      {...frame}
      content={
        <FileUploaderV2
          items={items}
          toActions={toActions}
          fileMaxSize={AttachmentUtils.maxAttachmentSize}
          canAddFile={canAddFile}
          onAddFiles={(files) => presenter.addFiles(files)}
          onTakePhoto={(callback) => presenter.onTakePhoto(callback)}
          uploadingFilesIds={[...uploadingFiles.keys()]}
          getUploadingFilesMapByIds={(ids) => presenter.uploadingFilesByIds(ids)}
          onImageClick={presenter.onImageClick}
          emptyList={(isLoading || hasFailed) && <RowsState presenter={presenter} />}
        />
      }
    />
  );
});
