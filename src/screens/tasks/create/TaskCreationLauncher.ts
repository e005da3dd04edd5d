import type { ObjectToUpload } from '~/kernel/device/files/ObjectToUpload';
import { Helper } from '~/kernel/Helper';
import { MongoId } from '~/kernel/ids/MongoId';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { tryAction } from '~/server/rest/failures/tryAction';
import type { Changes } from '~/data/core/CRUDRepository';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import type { Task } from '~/entities/task/Task';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OpenEditTask } from '../dialog/OpenEditTask';
import { tellIfHidden } from './tellIfHidden';

export interface NewFile {
  readonly upload: ObjectToUpload;
  /** Set for a photo that was just taken, which gets the device's place unless it has one. */
  readonly locate?: boolean;
}

export interface NewTask extends Changes<Task> {
  /** Uploaded once the task exists. */
  attachments?: readonly NewFile[];
}

interface Launch {
  initData: { task: NewTask };
  /** Where a task without an ancestry is created. By default this is the current project. */
  projectId?: string | null;
  /** Whether the task dialog opens on the new task. */
  isOpenTask?: boolean;
}

async function getProjectPath(id: string | null): Promise<string> {
  const projects = DomainContextProvider.queryByType(ObjectType.PROJECT);
  const project = findKnownProject(id) ?? (await projects.getById(id));
  if (!project) throw new Error('project.deleted.project');
  return PathUtils.getEntityPath(project);
}

/** Creates a task. Shows a failure and then returns false. */
export const TaskCreationLauncher = ({
  initData,
  projectId = ApplicationState.currentProjectId,
  isOpenTask = true,
}: Launch): Promise<boolean> =>
  tryAction(async () => {
    const { attachments = [], ...fields } = initData.task;
    // With an id, a request whose answer was lost can be repeated without creating a second task.
    const id = fields.id ?? MongoId.create();
    const ancestry = fields.ancestry ?? (await getProjectPath(projectId));
    const tasks = DomainContextProvider.controllerByType(ObjectType.TASK);
    // A phone may send it hours later.
    const date = Helper.isNative && { createdDate: Date.now() };
    const task = await tasks.createTask({ ...fields, ...date, id, ancestry });
    const files = DomainContextProvider.controllerByType(ObjectType.ATTACHMENT);
    for (const { upload, locate: isTaken } of attachments) {
      const locate = isTaken && upload.latitude === null;
      files.createAttachmentWithStructure(files.createAttachmentStructure(task, upload), id, { locate });
    }
    // He can fill in there what his filters ask for.
    if (isOpenTask) OpenEditTask(id, { onClose: tellIfHidden });
    else void tellIfHidden(task);
  });
