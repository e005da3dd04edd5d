import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { platform } from '~/kernel/base/platform';
import { FileCodes } from '~/kernel/device/files/FileCodes';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { GeolocationUtils } from '~/kernel/device/GeolocationUtils';
import { LocationConsts } from '~/kernel/device/LocationConsts';
import { addUpload, type NewUpload } from '~/kernel/ports/addUpload';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import type { PhoneList } from '~/kernel/storage/PhoneList';
import { guid } from '~/kernel/values/guid';
import { isFromProxy } from '~/server/rest/failures/isFromProxy';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { RequestQueue } from '~/server/rest/RequestQueue';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OpenSession } from '~/server/session/OpenSession';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { AttachmentStatus } from '~/entities/attachment/AttachmentStatus';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import { codeOf, isRefusal, UploadCodes } from './UploadCodes';
import { UploadCopies } from './UploadCopies';
import type { Upload, UploadEnd, UploadItem, UploadProcessor } from './UploadProcessor';

/** Keeps the list on the device. */
export type UploadJournal = Pick<PhoneList<UploadItem>, 'read' | 'save'>;

interface QueuedUpload extends Upload {
  /** Comes from an earlier run, and its copy has not been looked for yet. */
  isRestored?: boolean;
  /** The place is still being asked. */
  isLocating?: boolean;
  /** The newest request: an older one may still end after it was let go. */
  attempt?: object;
  /**
   * After a failure, with what it waits for: a time, the restoration of its task, or other rights or the next start of
   * the app.
   */
  pause?: { failures: number; until: number; isRefused: boolean; awaits?: 'restoration' | 'right' };
}

type Ids = Pick<ReadonlySet<string>, 'has'>;

export type UploadSettings = Pick<NewUpload, 'attachId' | 'locate'> & { onPrepared?: () => void };

const PASS_MS = 10_000;
const AFTER_SUCCESS_MS = 200;
const AFTER_RESUME_MS = 1000;
const LONGEST_PAUSE_MS = 600_000;
/**
 * How often a proxy may refuse a file. With the pauses, that takes longer than the replacement of the server behind it.
 */
const PROXY_REFUSALS = 10;
/** A short gap in the connection interrupts no transfer. */
const CLEAR_OFFLINE_MS = 120_000;
const LOCATE_MS = 3 * LocationConsts.DEFAULT_READ_LOCATION_TIMEOUT;
const BROWSER_SLOTS = 2;
const SEND_OPTIONS = { resend: 3, timeout: 300_000 };

const FILE_TYPES: Readonly<Record<string, 'image' | 'document'>> = {
  jpeg: 'image',
  jpg: 'image',
  gif: 'image',
  png: 'image',
  bmp: 'image',
  icon: 'image',
  docx: 'document',
  doc: 'document',
};

const logger = makeLogger('uploader');

const real = {
  bus: Broadcast,
  copies: UploadCopies as Pick<typeof UploadCopies, 'list' | 'pathOf' | 'removeOld'>,
  isNative: () => platform.isNative,
  isOnline: OnlineCheck.isOnline as () => boolean,
  userId: () => CurrentUser.getUserId(),
  isSessionOpen: () => OpenSession.isOpen(),
  async unsentCreations(): Promise<Ids> {
    // Until then no creation is known, and the server would refuse the files of a new task.
    await awaitStartContexts();
    return getUnsentCreations();
  },
  locate: (target: UploadItem['data'], content: unknown) =>
    content instanceof Blob
      ? GeolocationUtils.addGeolocationFromImage(target, content)
      : GeolocationUtils.addGeolocationFromDevice(target),
  /** Not the time of day, which may be set back. */
  now: () => performance.now(),
  /** Returns a function that cancels. */
  delay: (run: () => void, ms: number): (() => void) => {
    const timer = setTimeout(run, ms);
    return () => clearTimeout(timer);
  },
};

const copyOf = ({ ...fields }: UploadItem): UploadCopy => fields;

/**
 * Holds every file that the user adds until the server has it. On a phone the list and the files survive a restart.
 *
 * A file may arrive although its request has failed. The server recognises it by its id, so sending it again is safe.
 */
export class UploaderClass {
  readonly statuses = {
    prepare: 'prepare',
    await: 'await',
    loading: 'loading',
    error: 'error',
    abort: 'abort',
    done: 'done',
  } as const;
  readonly fileTypes = { image: 'image', document: 'document', other: 'other' } as const;
  private readonly parts: typeof real;
  private uploads: QueuedUpload[] = [];
  private journal: UploadJournal | undefined;
  private isRead = false;
  private readonly processors = new Map<string, UploadProcessor>();
  private readonly requests: RequestQueue;
  private nextPass: { at: number; cancel: () => void } | undefined;
  private cancelClearing = () => {};

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
    this.requests = new RequestQueue(this.parts.bus);
  }

  /** `release` is called when the stored list has been read. */
  install(journal?: UploadJournal, release = () => {}): void {
    const { bus } = this.parts;
    addUpload.fill(({ processor, entryId, data, ...settings }) => this.upload(processor, entryId, data, settings));
    hasUnsentUploads.fill(() => (this.parts.isNative() && !this.isRead) || this.uploads.length > 0);
    if (!this.parts.isNative()) this.requests.setMaxRequestSlots(BROWSER_SLOTS);
    this.journal = journal;
    void this.readStored().finally(release);

    const dropOfTasks = (ids: Readonly<IdMap>) => this.dropSeveralByCriteria(({ entryId }) => Boolean(ids[entryId]));
    bus.on(ProjectTaskEvents.onBeforeDeleted, dropOfTasks);
    bus.on(ProjectTaskEvents.onDeleted, (ids, isFinal) => {
      // Another deletion may only mean a lost right. The server may also have a new task whose creation it seems to
      // have refused.
      if (isFinal) dropOfTasks(ids);
    });
    const resume = (awaited: 'restoration' | 'right', isMeant: (item: UploadItem) => boolean = () => true) => {
      const waiting = this.uploads.filter(({ item, pause }) => pause?.awaits === awaited && isMeant(item));
      for (const upload of waiting) upload.pause = undefined;
      if (waiting.length) this.schedule();
    };
    bus.on([ProjectTaskEvents.onCreated, ProjectTaskEvents.onUpdated], ({ id }) =>
      resume('restoration', ({ entryId }) => entryId === id),
    );
    // The project or plan above a task may have been restored, which is announced without its tasks.
    bus.on(SyncServiceEvents.parentWasMoved, (types) => {
      if (types.includes(ObjectType.TASK)) resume('restoration');
    });
    bus.on(RIGHTS_EVENTS, () => resume('right'));
    bus.on(CommandQueueEvents.allRequestsDone, () => {
      this.cancelClearing();
      for (const { pause } of this.uploads) if (pause) pause.until = 0;
      this.schedule();
    });
    // Timers stand still while a phone sleeps, and its user may only look at it for some seconds an hour. The attempt
    // does not count as a further failure: whoever returns from the camera every minute would use up `PROXY_REFUSALS`
    // while the server is being replaced.
    bus.on(DeviceEvents.resume, () => {
      for (const { pause } of this.uploads)
        if (pause?.until) Object.assign(pause, { until: 0, failures: pause.failures - 1 });
      this.schedule(AFTER_RESUME_MS);
    });
    // Files wait for the creation of their task.
    bus.on(CommandQueueEvents.sent, () => this.schedule());
    bus.on(OnlineCheckEvents.offline, () => {
      this.cancelClearing();
      this.cancelClearing = this.parts.delay(() => this.requests.clear(), CLEAR_OFFLINE_MS);
    });
    bus.on(CalverinEvents.onLogin, () => {
      void this.findCopies();
      this.schedule();
    });
    // The items stay: their user may log in again.
    bus.on(CalverinEvents.onLogout, () => this.requests.clear());
    bus.on(PurgeCacheEvents.onPurged, ({ error }) => {
      if (!error && this.parts.isNative()) this.dropSeveralByCriteria(() => true);
    });
    this.schedule();
  }

  /** Registers a processor under its name. */
  processor(name: string, processor: UploadProcessor): null;
  processor(name: string): UploadProcessor | undefined;
  processor(name: string, processor?: UploadProcessor): UploadProcessor | undefined | null {
    if (!processor) return this.processors.get(name);
    if (this.processors.has(name)) logger.error('processor already defined', name);
    else this.processors.set(name, processor);
    return null;
  }

  upload(name: string, entryId: string, data: NewUpload['data'], settings: UploadSettings = {}): void {
    const processor = this.processors.get(name);
    if (!processor) return logger.error('no processor for upload', name);
    const { object, ...rest } = data;
    const { attachId, locate, onPrepared } = settings;
    const item: UploadItem = {
      id: guid(),
      entryId,
      userId: rest.owner ?? this.parts.userId() ?? '',
      name,
      ready: false,
      status: 'prepare',
      progressTotal: 0,
      progressDone: 0,
      data: rest,
      attachId,
    };
    const upload: QueuedUpload = { item, content: object };
    processor.checkData(upload);
    this.uploads.push(upload);
    // A copy that is in no stored list is never sent, so the list comes first.
    const saved = this.save();
    this.parts.bus.trig(UploaderEvents.onAdded, copyOf(item));
    if (locate) void this.locate(upload);
    void saved.then(() => this.prepare(upload, onPrepared));
  }

  getItem(id: string): UploadCopy | null {
    const item = this.getOwnItems().find((each) => each.id === id);
    return item ? copyOf(item) : null;
  }

  /** `entries` is an id, or a record whose keys are ids. */
  getUploadsByEntryId(entries: string | Readonly<Record<string, unknown>>): UploadCopy[] {
    const belongs = (id: string) => (typeof entries === 'string' ? entries === id : Boolean(entries[id]));
    return this.getOwnItems()
      .filter(({ entryId }) => belongs(entryId))
      .map(copyOf);
  }

  getUploads(): UploadCopy[] {
    return this.getOwnItems().map(copyOf);
  }

  getTotalUploadsByEntryId(entryId: string): number {
    return this.getUploadsByEntryId(entryId).length;
  }

  /** The newest file that waits to become the file of this attachment, or to replace it. */
  getUploadOfAttachment(id: string): UploadCopy | undefined {
    const item = this.getOwnItems().findLast(({ data }) => data.id === id);
    return item && copyOf(item);
  }

  getAttachIds(): (string | undefined)[] {
    return this.uploads.map(({ item }) => item.attachId);
  }

  /** Stores the first item for which `isWanted` returns true. `isWanted` may change it. */
  updateUploadItemByCriteria(isWanted: (item: UploadItem) => boolean): void {
    const upload = this.uploads.find(({ item }) => isWanted(item));
    if (upload) void this.save();
    this.schedule();
  }

  /** Lets the request go without cancelling it: if the file still arrives, the item is done. */
  abort(id: string): void {
    const item = this.find(id)?.item;
    if (!item) return;
    this.requests.removeById(id);
    if (item.ready) item.status = 'abort';
  }

  /** Sends an item without waiting for the next pass. */
  reUpload(id: string): void {
    const upload = this.find(id);
    if (!upload) return;
    upload.pause = undefined;
    void this.sendAll((other) => other === upload);
  }

  drop(id: string): void {
    const upload = this.find(id);
    if (upload) this.remove(upload, 'dropped');
  }

  dropByAttachId(attachId: string): void {
    const upload = this.uploads.find(({ item }) => item.attachId === attachId);
    if (upload) this.remove(upload, 'dropped');
  }

  dropSeveralByCriteria(isWanted: (item: UploadCopy) => boolean): void {
    for (const upload of this.uploads.filter(({ item }) => isWanted(item)).reverse()) this.remove(upload, 'dropped');
  }

  /** The server has the files of these new attachments, whatever became of their requests. */
  confirmStored(attachIds: ReadonlySet<string>): void {
    const isStored = ({ item: { attachId } }: Upload) => attachId && attachIds.has(attachId);
    for (const upload of this.uploads.filter(isStored)) this.onSent(upload, { id: upload.item.attachId });
  }

  /** By the extension of a name or an address. */
  detectFileType(name: string): 'image' | 'document' | 'other' {
    return FILE_TYPES[FileUtils.getExtension(name)] ?? 'other';
  }

  isAttachNotUploaded({ status }: { status?: string | null }): boolean {
    return status !== AttachmentStatus.NORMAL;
  }

  /** The uploads that the user may see. A former user's files also wait here, until he logs in again. */
  private getOwnItems(): UploadItem[] {
    const user = this.parts.userId() ?? '';
    return this.getItems().filter(({ userId }) => userId === user);
  }

  private getItems(): UploadItem[] {
    return this.uploads.map(({ item }) => item);
  }

  private find(id: string): QueuedUpload | undefined {
    return this.uploads.find(({ item }) => item.id === id);
  }

  /** The stored list must not be replaced before it has been read. */
  private async save(): Promise<void> {
    if (this.isRead) await this.journal?.save(this.getItems());
  }

  private async readStored(): Promise<void> {
    const stored = (await this.journal?.read()) ?? [];
    this.uploads = [...stored.map((item): QueuedUpload => ({ item, isRestored: true })), ...this.uploads];
    this.isRead = true;
    if (this.uploads.length > stored.length) void this.save();
    void this.findCopies();
  }

  /**
   * Where the copies lie depends on the organisation. It is known for certain only while the user works with it: on the
   * login page another one may be chosen.
   */
  private async findCopies(): Promise<void> {
    const restored = this.uploads.filter((upload) => upload.isRestored && this.isOfUser(upload.item));
    if (!this.journal || !this.isRead || !this.parts.isSessionOpen()) return;
    const { copies } = this.parts;
    const found = await copies.list();
    // One without a path has only been in the memory of the former run: the phone had no room for a copy.
    const isMissing = ({ data: { uploadPhotoPath } }: UploadItem) =>
      !uploadPhotoPath || (found && !found.has(uploadPhotoPath));
    for (const upload of restored) {
      // A login may have come to it meanwhile.
      if (!upload.isRestored || !this.isOfUser(upload.item)) continue;
      // The copy is gone. `prepare` makes another one if the source is still there, such as a photo in the gallery, or
      // else tells the user.
      if (isMissing(upload.item)) Object.assign(upload.item, { ready: false, status: 'prepare' });
      upload.isRestored = false;
      await this.prepare(upload, undefined, true);
    }
    const needed = new Set(this.uploads.map(({ item }) => copies.pathOf(item)));
    for (const path of found ?? []) if (!needed.has(path)) await copies.removeOld(path);
    this.schedule();
  }

  private async prepare(upload: QueuedUpload, onPrepared?: () => void, wasKept = false): Promise<void> {
    const { item } = upload;
    if (item.status !== 'prepare') return;
    const processor = this.processors.get(item.name);
    if (!processor) return logger.error(`no "${item.name}" processor!`);
    try {
      await processor.preprocess(upload);
    } catch (failure) {
      const code = codeOf(failure);
      // Only a missing file is lost for good.
      if (wasKept && code !== FileCodes.NOT_FOUND_ERR) {
        return void this.parts.delay(() => void this.prepare(upload, onPrepared, true), PASS_MS);
      }
      logger.error('something wrong with preprocess of upload, code =', code);
      if (!this.uploads.includes(upload)) return;
      this.parts.bus.trig(UploaderEvents.onFailUpload, { item: copyOf(item), data: { code } });
      return this.remove(upload, 'dropped');
    }
    // Dropped meanwhile: its copy has only now been written.
    if (!this.uploads.includes(upload)) return processor.onRemove(upload, 'dropped');
    Object.assign(item, { status: 'await', ready: true });
    void this.save();
    this.parts.bus.trig(UploaderEvents.onPreprocessDone, copyOf(item));
    onPrepared?.();
    this.schedule();
  }

  private async locate(upload: QueuedUpload): Promise<void> {
    upload.isLocating = true;
    const tooLate = new Promise<void>((resolve) => this.parts.delay(resolve, LOCATE_MS));
    await Promise.race([this.parts.locate(upload.item.data, upload.content), tooLate]);
    upload.isLocating = false;
    if (!this.uploads.includes(upload)) return;
    void this.save();
    this.schedule();
  }

  /** The earliest pass that is wanted serves the later ones too: it schedules what it cannot send yet. */
  private schedule(ms = PASS_MS): void {
    const at = this.parts.now() + ms;
    if (!this.parts.isOnline() || (this.nextPass && this.nextPass.at <= at)) return;
    this.nextPass?.cancel();
    const cancel = this.parts.delay(() => {
      this.nextPass = undefined;
      void this.sendAll();
    }, ms);
    this.nextPass = { at, cancel };
  }

  private async sendAll(isWanted: (upload: QueuedUpload) => boolean = () => true): Promise<void> {
    if (!this.parts.isOnline()) return logger.log('no server connection');
    if (!this.uploads.some(isWanted)) return;
    let unsent: Ids;
    try {
      unsent = await this.parts.unsentCreations();
    } catch (failure) {
      logger.error('the unsent changes could not be read', failure);
      return this.schedule();
    }
    const now = this.parts.now();
    for (const upload of this.uploads.filter(isWanted)) {
      const { until = 0 } = upload.pause ?? {};
      if (upload.pause?.awaits) continue;
      if (until > now) this.schedule(until - now);
      else if (this.canSend(upload) && !unsent.has(upload.item.entryId)) this.send(upload);
    }
    this.requests.start();
  }

  private canSend(upload: QueuedUpload): boolean {
    const { item, isLocating, isRestored } = upload;
    const isBusy = isRestored || isLocating || this.requests.isRequestExist(item.id);
    return item.ready && !isBusy && this.isOfUser(item) && !this.mustWait(upload);
  }

  private isOfUser({ userId }: UploadItem): boolean {
    return this.parts.isSessionOpen() && userId === this.parts.userId();
  }

  /** The files of one attachment arrive in their order. Only a picture that the server has refused may be overtaken. */
  private mustWait(upload: QueuedUpload): boolean {
    return this.getEarlier(upload).some(({ item, pause }) => item.attachId || !pause?.isRefused);
  }

  private getEarlier(upload: QueuedUpload): QueuedUpload[] {
    const { id } = upload.item.data;
    return id ? this.uploads.slice(0, this.uploads.indexOf(upload)).filter(({ item }) => item.data.id === id) : [];
  }

  private send(upload: QueuedUpload): void {
    const { item } = upload;
    Object.assign(item, { status: 'loading', isRefused: false, progressTotal: 0, progressDone: 0 });
    this.parts.bus.trig(UploaderEvents.onUploadStart, copyOf(item));
    this.requests.add({ id: item.id, execute: () => this.request(upload) });
  }

  private request(upload: QueuedUpload) {
    const { item } = upload;
    const processor = this.processors.get(item.name)!;
    const attempt = {};
    upload.attempt = attempt;
    const isNewest = () => upload.attempt === attempt;
    const onUploadProgress = ({ total = 0, loaded }: { total?: number; loaded: number }) => {
      if (!isNewest()) return;
      Object.assign(item, { progressTotal: total, progressDone: loaded });
      this.parts.bus.trig(UploaderEvents.onProgress, copyOf(item));
    };
    // The user may have changed while the request was waiting.
    const request = this.isOfUser(item)
      ? processor.request(upload, {
          ...SEND_OPTIONS,
          onUploadProgress,
          // A cancelled request may still be asking the server, and must not rename what a newer one is sending.
          makeNew: (data) => (isNewest() ? this.makeNew(upload, data) : Promise.reject(undefined)),
        })
      : new HttpRequest(Promise.reject(undefined), () => {});
    request.then(
      (answer) => this.onSent(upload, answer),
      (failure) => {
        if (codeOf(failure) === UploadCodes.duplicate) this.onSent(upload, { id: item.data.id });
        else if (isNewest()) this.onFailed(upload, failure);
      },
    );
    return request;
  }

  /** For those who show it, the upload of the former attachment ends and another one begins. */
  private async makeNew(upload: QueuedUpload, data: UploadItem['data']): Promise<void> {
    const { item } = upload;
    const former = copyOf(item);
    Object.assign(item, { data, attachId: data.id });
    this.parts.bus.trig(UploaderEvents.onRemoved, former).trig(UploaderEvents.onAdded, copyOf(item));
    await this.save();
  }

  private onSent(upload: QueuedUpload, answer: unknown): void {
    if (!this.uploads.includes(upload)) return;
    const outdated = this.getEarlier(upload);
    this.remove(upload, 'sent', () => {
      const item: UploadCopy = { ...copyOf(upload.item), status: 'done' };
      this.parts.bus.trig(UploaderEvents.onDoneUpload, { item, data: answer });
    });
    for (const earlier of outdated) this.remove(earlier, 'dropped');
    this.schedule(PASS_MS + AFTER_SUCCESS_MS);
  }

  private onFailed(upload: QueuedUpload, failure: unknown): void {
    const { item } = upload;
    this.requests.removeById(item.id);
    if (!this.uploads.includes(upload)) return;
    item.status = 'error';
    const code = codeOf(failure);
    if (code === UploadCodes.noFile) {
      // The copy is gone. `prepare` makes another one if the source is still there, or else tells the user and removes
      // the item.
      Object.assign(item, { ready: false, status: 'prepare' });
      return void this.prepare(upload, undefined, true);
    }
    const failures = (upload.pause?.failures ?? 0) + 1;
    const ms = Math.min(PASS_MS * 2 ** (failures - 1), LONGEST_PAUSE_MS);
    const isRefused = isRefusal(failure) && !(isFromProxy(failure) && failures < PROXY_REFUSALS);
    upload.pause = { failures, until: this.parts.now() + ms, isRefused };
    item.isRefused = isRefused && code !== UploadCodes.taskDeleted;
    if (code === UploadCodes.taskDeleted) upload.pause.awaits = 'restoration';
    // A browser loses its files with the page.
    else if (isRefused && this.parts.isNative()) upload.pause.awaits = 'right';
    this.parts.bus.trig(UploaderEvents.onFailUpload, { item: copyOf(item), data: failure });
    this.schedule(ms);
  }

  /** The item leaves the stored list before its file goes: otherwise the next start would report the file as lost. */
  private remove(upload: QueuedUpload, end: UploadEnd, onRemoved = () => {}): void {
    if (!this.uploads.includes(upload)) return;
    const { item } = upload;
    const left = copyOf(item);
    // Its request may still be asking the server, and must not make it a new one.
    upload.attempt = undefined;
    this.uploads = this.uploads.filter((other) => other !== upload);
    this.requests.removeById(item.id);
    void this.save().then(() => this.processors.get(item.name)?.onRemove(upload, end));
    onRemoved();
    this.parts.bus.aTrig(UploaderEvents.onRemoved, left);
  }
}

/** The upload queue of the app. */
export const Uploader = new UploaderClass();
