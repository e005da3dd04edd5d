import { DateUtils } from '~/kernel/dates/DateUtils';
import type { Attachment } from '~/entities/attachment/Attachment';
import { AttachmentStatus } from '~/entities/attachment/AttachmentStatus';
import type { Task } from '~/entities/task/Task';
import { getShownName } from '~/entities/user/getShownName';
import { UserUtils } from '~/entities/user/UserUtils';
import type { ListItem } from '~/page-framework/lists/ItemStrategy';
import { describeArchiving } from '~/page-framework/project/describeArchiving';
import type { UploadCopy } from '~/vocabulary/events/UploaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A file that waits in the upload queue. */
export interface PendingUpload {
  readonly type: 'upload';
  readonly id: string;
  readonly upload: UploadCopy;
  /** Uploads belong to the watched task and stand above its files. */
  readonly parentId?: undefined;
  readonly uploadDate?: undefined;
}

/** What the list shows; in a project's list, tasks are the headings of their files. */
export type AttachmentItem = Attachment | PendingUpload | Task;

export type AttachmentState = 'default' | 'processing' | 'broken' | 'upload' | 'error' | 'fake' | `task-${string}`;

/** Plain texts, except for the addresses. */
export interface AttachmentRow extends ListItem {
  id: string;
  itemType: 'attach' | 'task';
  state: AttachmentState;
  fileName: string;
  formattedUploadDate: string;
  userName: string;
  isOwnerDeleted: boolean;
  progress: string;
  thumbnail: string;
  externalUrl: string;
  /** Whether the file opens without a connection. */
  cacheStatus: boolean;
  canDelete: boolean;
  isArchived: boolean;
  archivedDate: number | null;
  archivedBy: string;
}

/** Only what can be a tag: a title may compare sizes, or name a door in angle brackets. */
const TAGS = /<\/?[a-z][^>]*>/gi;

const EMPTY_ROW: AttachmentRow = {
  id: '',
  itemType: 'attach',
  state: 'default',
  fileName: '',
  formattedUploadDate: '',
  userName: '',
  isOwnerDeleted: false,
  progress: '',
  thumbnail: '',
  externalUrl: '',
  cacheStatus: false,
  canDelete: false,
  isArchived: false,
  archivedDate: null,
  archivedBy: '',
};

const STATES: Readonly<Record<string, AttachmentState>> = {
  [AttachmentStatus.CREATE]: 'processing',
  [AttachmentStatus.RELOAD]: 'processing',
  [AttachmentStatus.BROKEN]: 'broken',
};

function toProgress({ progressTotal, progressDone }: UploadCopy): string {
  const percent = progressTotal ? Math.floor((progressDone / progressTotal) * 100) : progressDone * 10;
  return `${Math.min(percent, 100)}%`;
}

function toTaskRow({ id, title = '', state }: Task): AttachmentRow {
  return { ...EMPTY_ROW, id, itemType: 'task', state: `task-${state}`, fileName: title.replace(TAGS, ' ') };
}

export function toUploadRow(upload: UploadCopy): AttachmentRow {
  const { id, data, status } = upload;
  const state = status === 'error' ? 'error' : 'upload';
  return { ...EMPTY_ROW, id, state, fileName: data.originalName ?? '', progress: toProgress(upload) };
}

function toFileRow(file: Attachment): AttachmentRow {
  const { id, owner, originalName = '', uploadDate, status, urlToFile, urlToThumbnail } = file;
  const user = UserUtils.getUserById(owner);
  const userName = getShownName(user);
  const date = `${DateUtils.getHoursAndMinutes(uploadDate)} ${DateUtils.getDateMonthAndYear(uploadDate)}`.trim();
  return {
    ...EMPTY_ROW,
    id,
    state: STATES[status] ?? 'default',
    fileName: originalName,
    formattedUploadDate: userName ? `${date}, ` : date,
    userName,
    isOwnerDeleted: UserUtils.isDeleted(user),
    thumbnail: urlToThumbnail ?? '',
    externalUrl: urlToFile ?? '',
    ...describeArchiving(file),
  };
}

/** What a row shows of its item alone, without the user's rights and the copies on the phone. */
export function toAttachmentRow(item: AttachmentItem): AttachmentRow {
  if (item.type === 'upload') return toUploadRow(item.upload);
  if (item.type === ObjectType.TASK) return toTaskRow(item);
  // The placeholder of a vanished row has a state, but no other field.
  if (!item.id) return { ...EMPTY_ROW, state: 'fake' };
  return toFileRow(item);
}
