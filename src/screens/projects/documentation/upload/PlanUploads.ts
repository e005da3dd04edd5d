import { Broadcast } from '~/kernel/base/Broadcast';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { guid } from '~/kernel/values/guid';
import { UploadPlanEvents } from '~/vocabulary/events/plans/UploadPlanEvents';

declare module '~/vocabulary/payloads' {
  interface Payloads {
    planUpload: PlanUploadEntry;
  }
}

export interface PlanUploadEntry {
  id: string;
  /** The folder or project that receives the plan. */
  pId: string;
  /** Whole percents. */
  progress: number;
  name: string;
  /** Null until the file is sent. */
  reqId: string | null;
  fileId: string;
}

interface Upload {
  entry: PlanUploadEntry;
  /** On a phone it may be a path. */
  file: File | string;
  abort?: () => void;
}

const byParent = new Map<string, PlanUploadEntry[]>();
const byId = new Map<string, Upload>();

/** The running uploads of all buttons. They are kept in memory only. */
export const PlanUploads = {
  isRunning: (): boolean => byId.size > 0,
  ofParent: (parentId: string): PlanUploadEntry[] | undefined => byParent.get(parentId),
  ofId: (id: string): Upload | undefined => byId.get(id),
  ofFile: (file: File): Upload | undefined => [...byId.values()].find((upload) => upload.file === file),

  add(pId: string, file: File | string): void {
    const name = typeof file === 'string' ? FileUtils.getFileName(file) : file.name;
    const entry: PlanUploadEntry = { id: guid(), pId, progress: 0, name, reqId: null, fileId: guid() };
    byParent.set(pId, [...(byParent.get(pId) ?? []), entry]);
    byId.set(entry.id, { entry, file });
    Broadcast.trig(UploadPlanEvents.onStart, entry);
  },

  advance({ entry }: Upload, progress: number): void {
    if (progress <= entry.progress) return;
    entry.progress = progress;
    Broadcast.trig(UploadPlanEvents.onProgress, entry);
  },

  end({ entry }: Upload, isDone: boolean): void {
    if (!byId.delete(entry.id)) return;
    const others = byParent.get(entry.pId)!.filter((each) => each !== entry);
    byParent.set(entry.pId, others);
    Broadcast.trig(isDone ? UploadPlanEvents.onDone : UploadPlanEvents.onFail, entry);
  },

  abort(upload: Upload): void {
    upload.abort?.();
    PlanUploads.end(upload, false);
  },

  abortAll: (): void => byId.forEach((upload) => PlanUploads.abort(upload)),
};
