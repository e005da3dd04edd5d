import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { guid } from '~/kernel/values/guid';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { UploadPlanEvents } from '~/vocabulary/events/plans/UploadPlanEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';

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
  /** Set while it waits for its turn. */
  begin?: () => void;
  /** Set once it has begun. */
  abort?: () => void;
}

/** A browser has six connections to a server of HTTP/1.1, and the user goes on working. */
const MOST_AT_ONCE = 2;
/** A laptop that changes from the cable to Wi-Fi is back by then. */
const LONGEST_GAP_MS = 60_000;

const byParent = new Map<string, PlanUploadEntry[]>();
const byId = new Map<string, Upload>();
let isHeld = false;

/** The running and waiting uploads of all buttons. They are kept in memory only. */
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

  /** Calls `begin` when it is this upload's turn. */
  enqueue(upload: Upload, begin: () => void): void {
    upload.begin = begin;
    beginNext();
  },

  advance({ entry }: Upload, progress: number): void {
    if (progress <= entry.progress) return;
    entry.progress = progress;
    Broadcast.trig(UploadPlanEvents.onProgress, entry);
  },

  /**
   * Call this before `end` if the connection was lost. The waiting uploads would otherwise begin and fail within a
   * second, one after another.
   */
  holdOthers(): void {
    if (isHeld || !OnlineCheck.isOnline()) return;
    isHeld = true;
    const goOn = () => {
      clearTimeout(timer);
      release();
      isHeld = false;
      beginNext();
    };
    const timer = setTimeout(goOn, LONGEST_GAP_MS);
    const release = onEvents(OnlineCheckEvents.checked, () => OnlineCheck.isSilent() || goOn());
    Broadcast.trig(RequestEvents.noAnswer);
  },

  end({ entry }: Upload, isDone: boolean): void {
    if (!byId.delete(entry.id)) return;
    const others = byParent.get(entry.pId)!.filter((each) => each !== entry);
    byParent.set(entry.pId, others);
    Broadcast.trig(isDone ? UploadPlanEvents.onDone : UploadPlanEvents.onFail, entry);
    beginNext();
  },

  abort(upload: Upload): void {
    upload.abort?.();
    PlanUploads.end(upload, false);
  },

  abortAll(): void {
    // First, or a waiting upload would begin in the place of an aborted one.
    for (const upload of byId.values()) upload.begin = undefined;
    for (const upload of byId.values()) PlanUploads.abort(upload);
  },
};

function beginNext(): void {
  if (isHeld) return;
  for (const upload of byId.values()) {
    const running = [...byId.values()].filter(({ abort }) => abort);
    if (running.length >= MOST_AT_ONCE) return;
    const { begin } = upload;
    upload.begin = undefined;
    // An upload that fails at once has already begun the others by now.
    begin?.();
  }
}
