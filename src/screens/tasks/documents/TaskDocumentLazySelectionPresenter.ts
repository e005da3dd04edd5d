import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Attachment } from '~/entities/attachment/Attachment';
import { ATTACHMENT_REPORT_TYPES } from '~/entities/attachment/ATTACHMENT_REPORT_TYPES';
import { AppStore } from '~/offline-store/store/AppStore';
import { type LazySelectionParams, LazySelectionPresenter } from '~/components/selection/LazySelectionPresenter';
import { SelectionName } from '~/components/selection/SelectionName';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { archiveFile, openFile, toFileRow } from '../rows/fileActions';
import type { FileRow } from '../rows/FileRow';
import { followOwners } from '../rows/owners';
import type { RowAction } from '../rows/RowAction';
import { words } from './words';

export interface DocumentRow extends FileRow {
  readonly actions: readonly RowAction<DocumentRow>[];
}

/** The documents that were generated for a task, newest first. */
export class TaskDocumentLazySelectionPresenter extends LazySelectionPresenter<Attachment, DocumentRow> {
  private task: EntityRef | null = null;

  constructor(params: LazySelectionParams<Attachment, DocumentRow> = {}) {
    super({
      name: SelectionName.TASK_DOCUMENTS,
      sort: { field: 'createdDate', order: SortOrder.DESCENDING },
      updateEvents: [...Object.values(AttachmentEvents), AppStoreModeEvents.onSet],
      ...params,
    });
  }

  setTask(task: EntityRef | null): void {
    this.task = task;
  }

  close(): void {
    this.onClose();
  }

  async requestItems(): Promise<readonly Attachment[]> {
    const specification = this.createSpecification();
    const options = this.getRequestOptions();
    await awaitStartContexts();
    return DomainContextProvider.queryByType(ObjectType.ATTACHMENT).getWhere(specification, options);
  }

  load(): Promise<void> {
    return this.updateList();
  }

  createSpecification(): Specification {
    const builder = new SpecificationBuilder();
    if (this.task) {
      builder.addSpecification(this.getAncestrySpecification(PathUtils.getEntityPath(this.task)));
      this.addEmptyAndSpecification(builder);
    }
    return builder.field('attachmentType').hasAnyOf(ATTACHMENT_REPORT_TYPES).asSpecification();
  }

  override toViewDto(documents: readonly Attachment[]): DocumentRow[] {
    const actions = this.getActions();
    return documents.map((document) => ({ ...toFileRow(document), actions }));
  }

  getActions(): RowAction<DocumentRow>[] {
    const download: RowAction<DocumentRow> = { kind: 'download', run: openFile };
    if (AppStore.isRestoreMode()) return [download];
    const refused = words.key('issueDialog.tab.documents.errors.noDelete');
    return [
      download,
      { kind: 'archive', run: ({ id, name }) => archiveFile({ id, name, type: ObjectType.DOCUMENT, refused }) },
    ];
  }

  protected override startWatching(): (() => void)[] {
    return [
      ...super.startWatching(),
      followOwners(
        () => this.items,
        (rows) => this.setRecords(rows),
      ),
    ];
  }
}
