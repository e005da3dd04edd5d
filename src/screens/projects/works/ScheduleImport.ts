import type { AxiosProgressEvent } from 'axios';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import type { Elements } from '~/page-framework/dom/dom';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { SimpleUploadButton } from '~/page-framework/widgets/SimpleUploadButton';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';

export interface ImportScope {
  importTitle: string;
  /** Per cent. */
  importProgress: number;
}

const IMPORT_KINDS = new Map([
  ['mpp', 'importMpp'],
  ['xml', 'importXml'],
] as const);

/** The button that imports an MS Project schedule as works, and the import's progress. */
export class ScheduleImport {
  private block?: Elements;
  private isRunning = false;

  constructor(private readonly scope: ImportScope) {}

  prepareContent(content: Elements): void {
    const button = content.find('.import-elements-button');
    this.block = button.closest('.item-works');
    DimmedButtons.dimUnless(button, () => Acl.hasAccessByEntity(PolicyType.project_create));
    SimpleUploadButton(button, {
      acceptTypes: Helper.isNative ? 'application/*' : '.mpp, .xml',
      onDone: (file) => this.import(file),
    });
  }

  updateButton(project: TreeItem | undefined): void {
    const isOffered = !Helper.isNative && project && Acl.hasAccessByEntity(PolicyType.project_import, project);
    this.block?.toggleClass('hide-import-button', !isOffered);
  }

  private async import(file: File): Promise<void> {
    const kind = IMPORT_KINDS.get(file.name.split('.').at(-1)!.toLowerCase() as 'mpp');
    const projectId = ApplicationState.getCurrentProjectId();
    if (!kind) return notify('error', 'project.works.import.unsupportedType');
    if (this.isRunning) return notify('error', 'app-settings.wait-upload');
    if (!projectId) return;
    if (!Acl.hasAccessByEntity(PolicyType.project_create)) return notify('error', 'project.access.no-create');

    this.isRunning = true;
    Object.assign(this.scope, { importTitle: `project.works.import.${kind}`, importProgress: 0 });
    this.block?.addClass('progress-import');
    try {
      const projects = DomainContextProvider.controllerByType(ObjectType.PROJECT);
      await projects[kind](projectId, file, (event) => this.showProgress(event));
      notify('info', 'project.works.import.creatingMpp');
    } catch (failure) {
      showFailure(failure, 'project.works.import.errorCreatingMpp');
    }
    this.isRunning = false;
    this.block?.removeClass('progress-import progress-preparing');
  }

  private showProgress({ progress = 0 }: AxiosProgressEvent): void {
    this.scope.importProgress = Math.round(progress * 100);
    // The upload is complete, and the server is processing the file.
    this.block?.toggleClass('progress-preparing', this.isRunning && progress === 1);
  }
}
