import { observable } from 'mobx';
import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/SpecificationUtils';
import { Acl } from '~/access/Acl';
import type { Attachment } from '~/entities/attachment/Attachment';
import { AttachmentStatus } from '~/entities/attachment/AttachmentStatus';
import { AppStore } from '~/offline-store/store/AppStore';
import type { UploadEntry } from '~/components/files/UploadEntry';
import { SelectionName } from '~/components/selection/SelectionName';
import type { SelectionParams } from '~/components/selection/SelectionPresenter';
import { AttachmentType } from '~/vocabulary/AttachmentType';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { archiveFile, openFile, toFileRow } from '../rows/fileActions';
import type { FileRow } from '../rows/FileRow';
import type { RowAction } from '../rows/RowAction';
import { TaskRowsPresenter } from '../rows/TaskRowsPresenter';
import { words } from './words';

export interface TaskFileRow extends FileRow {
  readonly url: string;
  readonly isError: boolean;
  readonly actions: readonly RowAction<TaskFileRow>[];
}

export interface TaskFilesParams extends SelectionParams<Attachment, TaskFileRow> {
  /** Shows the dialog again on a given tab, after a page that has hidden it. */
  onCloseRelatedPages?: (tabIndex: number) => void;
}

/** The photos and files that people have added to a task, oldest first, and those that are being uploaded. */
export class TaskFilesFlatSelectionPresenter extends TaskRowsPresenter<Attachment, TaskFileRow> {
  readonly uploadingFiles = observable.map<string, UploadEntry>();
  protected readonly onCloseRelatedPages: (tabIndex: number) => void;

  constructor({ onCloseRelatedPages = () => {}, ...params }: TaskFilesParams = {}) {
    super({ name: SelectionName.TASK_FILES, ...params });
    this.onCloseRelatedPages = onCloseRelatedPages;
  }

  get canAddFile(): boolean {
    return this.canAdd;
  }

  override toViewDto(files: readonly Attachment[]): TaskFileRow[] {
    const actions = this.getActions();
    return files.map((file) => ({
      ...toFileRow(file),
      url: file.urlToFile ?? '',
      isError: file.status === AttachmentStatus.BROKEN,
      actions,
    }));
  }

  protected override readItems(task: EntityRef): Promise<readonly Attachment[]> {
    const specification = new SpecificationBuilder()
      .addSpecification(SpecificationUtils.findByAncestry(PathUtils.getEntityPath(task)))
      .field('attachmentType')
      .equals(AttachmentType.OTHER)
      .asSpecification();
    return DomainContextProvider.queryByType(ObjectType.ATTACHMENT).getWhere(specification, {
      sort: { field: 'createdDate', order: SortOrder.ASCENDING },
    });
  }

  protected override readItem(id: string): Promise<Attachment | undefined> {
    return DomainContextProvider.queryByType(ObjectType.ATTACHMENT).getById(id);
  }

  protected override hasRightToAdd(task: EntityRef): boolean {
    return Acl.hasAccessByEntity(PolicyType.attachment_create, task);
  }

  private getActions(): RowAction<TaskFileRow>[] {
    const download: RowAction<TaskFileRow> = { kind: 'download', run: ({ id }) => openFile(id) };
    if (AppStore.isRestoreMode()) return [download];
    const refused = words.key('attachments.errors.noDelete');
    return [download, { kind: 'archive', run: ({ id }) => archiveFile({ id, type: ObjectType.ATTACHMENT, refused }) }];
  }
}
