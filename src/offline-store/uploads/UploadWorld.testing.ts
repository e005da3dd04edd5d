import { vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { FileApiClass } from '~/kernel/device/files/FileApi';
import type { Uploadable } from '~/kernel/device/files/ObjectToUpload';
import { PhoneList } from '~/kernel/storage/PhoneList';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import type { UploadType } from '~/vocabulary/UploadType';
import { AttachmentUploadProcessor } from './AttachmentUploadProcessor';
import { CacheAttachmentMoverClass } from './CacheAttachmentMover';
import { CacheAttachmentsClass } from './CacheAttachments';
import { MemoryPhone } from './MemoryPhone.testing';
import { UploadCopiesClass } from './UploadCopies';
import { UploaderClass } from './Uploader';
import type { Upload, UploadItem, UploadRequest, UploadRequestOptions } from './UploadProcessor';

export interface StoredFile {
  content: string;
  /** How often the server was made to store it. */
  writes: number;
  owner: string;
}

/** What becomes of a request. */
export type Fate = 'stored' | 'lost' | 'intercepted' | 'unanswered' | 'killed' | 'hanging';

interface Timer {
  at: number;
  run: () => void;
}

export const REFUSED = { status: 403, message: 'system.forbiddenError' };
const LOST = { code: 1000, message: 'Network Error' };
/** A Wi-Fi has answered with its login page. */
const INTERCEPTED = { ...LOST };
const DUPLICATE = { code: 192, error: true };

const once = new Set<() => void>();

/**
 * An upload queue on a phone or in a browser, with a server whose connection the test controls. Its clock is moved by
 * hand.
 */
export class UploadWorld {
  readonly server = new Map<string, StoredFile>();
  readonly refusedIds = new Set<string>();
  refusal: object = REFUSED;
  /** Entities that the server does not know yet. */
  readonly unsent = new Set<string>();
  readonly phone: MemoryPhone;
  uploader!: UploaderClass;
  bus!: EventBus;
  files!: FileApiClass;
  user: string | null = 'petrov';
  isOnline = true;
  now = 0;
  /** How fast a browser sends. */
  bytesPerMs = Infinity;
  decide: (id: string) => Fate = () => 'stored';
  /** Ids of files that the user was told about because they were lost before they were prepared. */
  readonly toldLost = new Set<string>();
  readonly prepared = new Set<string>();
  /** Ids of files that an earlier run had in its stored list. */
  readonly journalled = new Set<string>();
  private timers: Timer[] = [];
  private busy = { count: 0 };

  constructor(
    readonly isNative: boolean,
    random: () => number = Math.random,
  ) {
    this.phone = new MemoryPhone(random);
    const token = vi.spyOn(CurrentUser, 'getToken').mockImplementation(() => this.user ?? '');
    once.add(() => token.mockRestore());
  }

  static clean(): void {
    for (const end of once) end();
    once.clear();
    globalThis.phoneBridge = undefined;
  }

  /** Starts the app. Everything of the former run is dead from now on. */
  async start(): Promise<void> {
    this.timers = [];
    const busy = { count: 0 };
    this.busy = busy;
    const bus = (this.bus = new EventBus('uploads'));
    if (this.isNative) {
      this.files = this.phone.start();
    } else this.files = undefined as never;
    const copies = new UploadCopiesClass(this.files, (address) => Promise.resolve(this.phone.files.get(address)!));
    const cache = new CacheAttachmentsClass(this.files);
    const readAddress = (id: string) => Promise.resolve(this.server.has(id) ? `https://site/${id}.jpeg` : undefined);
    const mover = new CacheAttachmentMoverClass({ bus, cache, readAddress });
    if (this.isNative) {
      copies.install();
      cache.install();
      this.files.install();
      await new Promise((resolve) => this.files.onReady(resolve));
    }

    const uploader = new UploaderClass({
      bus,
      copies,
      isNative: () => this.isNative,
      isOnline: () => this.isOnline,
      userId: () => this.user,
      isSessionOpen: () => this.user !== null,
      unsentCreations: () => Promise.resolve(this.unsent),
      locate: () => Promise.resolve(),
      now: () => this.now,
      delay: (run, ms) => {
        const timer = { at: this.now + ms, run };
        if (this.busy === busy) this.timers.push(timer);
        return () => void (this.timers = this.timers.filter((other) => other !== timer));
      },
    });
    this.uploader = uploader;
    const parts = {
      ...{ copies, mover, files: this.makeTransfers(), rest: this.makeRest(), isNative: () => this.isNative },
      // Each file that the server stores has an address of its own.
      readAttachment: (id: string) =>
        Promise.resolve({ ancestry: '/t1:TASK', urlToFile: `https://site/${this.server.get(id)!.writes}` }),
      readStored: () => Promise.resolve(new Blob()),
      queue: uploader,
    };
    uploader.processor('files', this.count(new AttachmentUploadProcessor('files', 'https://site/up', parts), busy));
    bus.on(UploaderEvents.onPreprocessDone, ({ data }) => {
      if (!this.phone.isKilled) this.prepared.add(idOf(data));
    });
    bus.on(UploaderEvents.onFailUpload, ({ item }) => {
      if (item.status === 'prepare' && !this.phone.isKilled) this.toldLost.add(idOf(item.data));
    });
    mover.install();
    if (this.isNative) {
      const { files } = globalThis.phoneBridge!;
      const list = new PhoneList<UploadItem>('uploads', undefined, () => Promise.resolve(files));
      for (const { data } of await list.read()) this.journalled.add(idOf(data));
      await new Promise<void>((resolve) => uploader.install(list, resolve));
    } else uploader.install();
    await this.settle();
  }

  add(type: UploadType, object: Uploadable, id: string, fields: object = {}): void {
    const isDocument = type === 'documentUpload' || type === 'uploadFromUrl';
    const data = isDocument ? { additionalData: { createDocument: { id } } } : { id };
    const attachId = isDocument || 'attachId' in fields ? undefined : id;
    const entryId = isDocument ? '' : 'task';
    this.uploader.upload(
      'files',
      entryId,
      { type, object, originalName: 'a&b #1 50%.jpg', ...data, ...fields },
      { attachId },
    );
  }

  /** Moves the clock, and runs what is due in its order. */
  async pass(ms: number): Promise<void> {
    const end = this.now + ms;
    for (;;) {
      await this.settle();
      const next = this.timers.filter(({ at }) => at <= end).sort((a, b) => a.at - b.at)[0];
      if (!next || this.phone.isKilled) break;
      this.timers = this.timers.filter((timer) => timer !== next);
      this.now = Math.max(next.at, this.now);
      next.run();
    }
    this.now = end;
  }

  setOnline(isOnline: boolean): void {
    this.isOnline = isOnline;
    if (isOnline) this.bus.trig(CommandQueueEvents.allRequestsDone, null);
    else this.bus.trig(OnlineCheckEvents.offline, false);
  }

  setUser(user: string | null): void {
    if (user === this.user) return;
    this.user = null;
    this.bus.trig(CalverinEvents.onLogout);
    this.user = user;
    if (user) this.bus.trig(CalverinEvents.onLogin, {});
  }

  /** Waits until the app does nothing but wait. */
  async settle(): Promise<void> {
    const { port1, port2 } = new MessageChannel();
    const turn = () =>
      new Promise<void>((resolve) => {
        port1.onmessage = () => resolve();
        port2.postMessage(null);
      });
    let quietTurns = 0;
    while (quietTurns < 5 && !this.phone.isKilled) {
      await turn();
      quietTurns = this.busy.count ? 0 : quietTurns + 1;
    }
  }

  leftCopies(): string[] {
    return [...this.phone.files.keys()].filter((address) => /\/uploads\/./.test(address));
  }

  /** A hanging request must not keep `settle` waiting. */
  private count(processor: AttachmentUploadProcessor, busy: { count: number }): AttachmentUploadProcessor {
    const preprocess = processor.preprocess.bind(processor);
    processor.preprocess = async (upload) => {
      busy.count++;
      try {
        await preprocess(upload);
      } finally {
        busy.count--;
      }
    };
    const request = processor.request.bind(processor);
    processor.request = (upload: Upload, options: UploadRequestOptions): UploadRequest => {
      if (this.decide(`?${idOf(upload.item.data)}`) === 'hanging') return { then: () => {}, cancel: () => {} };
      busy.count++;
      const sent = request(upload, options);
      const end = () => {
        busy.count--;
      };
      sent.then(end, end);
      return sent;
    };
    return processor;
  }

  private async receive(
    id: string,
    file: Promise<string>,
    token: string | undefined,
    isNew: boolean,
  ): Promise<unknown> {
    const { busy } = this;
    const content = await file;
    if (this.phone.isKilled) return new Promise(() => {});
    const fate = this.decide(id);
    if (fate === 'lost' || !this.isOnline) throw LOST;
    if (fate === 'intercepted') throw INTERCEPTED;
    const known = this.server.get(id);
    if (this.refusedIds.has(id)) throw this.refusal;
    if (known && isNew) {
      if (fate === 'unanswered') throw LOST;
      throw DUPLICATE;
    }
    this.server.set(id, { content, writes: (known?.writes ?? 0) + 1, owner: token ?? '' });
    if (fate === 'killed') {
      // Unless it has been started again since.
      if (busy === this.busy) this.phone.isKilled = true;
      return new Promise(() => {});
    }
    if (fate === 'unanswered') throw LOST;
    return { id, response: id };
  }

  private makeRest() {
    const toRequest = (answer: Promise<unknown>) => new HttpRequest(answer, () => {}) as HttpRequest<never>;
    const documentId = (fields: unknown) => (fields as { createDocument: { id: string } }).createDocument.id;
    const query = (path: string) => new URL(path).searchParams;
    /** The server creates a document once, and answers a repeated request like the first. */
    const receiveDocument = (id: string, file: Promise<string>, token?: string) =>
      this.receive(id, file, token, true).catch((failure: unknown) => {
        if (failure === DUPLICATE) return { id };
        throw failure;
      });
    return {
      upload: (
        path: string,
        {
          data,
          additionalData,
          headers,
          timeout,
        }: { data: Blob; additionalData?: object; headers?: Record<string, string>; timeout: number },
      ) => {
        if (data.size / this.bytesPerMs > timeout) return toRequest(Promise.reject(LOST));
        return toRequest(
          additionalData
            ? receiveDocument(documentId(additionalData), data.text(), headers?.['x-auth-token'])
            : this.receive(query(path).get('id')!, data.text(), headers?.['x-auth-token'], true),
        );
      },
      uploadFromUrl: (
        _path: string,
        { data, additionalData, headers }: { data: unknown; additionalData?: object; headers?: Record<string, string> },
      ) =>
        toRequest(
          receiveDocument(documentId(additionalData), Promise.resolve(String(data)), headers?.['x-auth-token']),
        ),
      uploadBase64: (path: string, { data, headers }: { data: string; headers?: Record<string, string> }) =>
        toRequest(
          this.receive(
            query(path).get('id')!,
            Promise.resolve(atob(data.split(',')[1]!)),
            headers?.['x-auth-token'],
            query(path).has('parentId'),
          ),
        ),
    } as never;
  }

  private makeTransfers(): Pick<FileApiClass, 'upload'> {
    return {
      upload: (address, path, { headers }, callback) => {
        const blob = this.phone.files.get(this.files.getFilePath(path));
        if (!blob) return callback?.(true, 1);
        const id = new URL(address).searchParams.get('id')!;
        this.receive(id, blob.text(), headers?.['x-auth-token'], true).then(
          (answer) => callback?.(false, 0, { response: JSON.stringify(answer) }),
          (failure: unknown) => {
            if (failure === DUPLICATE) callback?.(false, 0, { response: JSON.stringify(DUPLICATE) });
            else if (failure === INTERCEPTED) callback?.(false, 0, { response: '<html>Log in</html>' });
            else callback?.(true, 3);
          },
        );
      },
    };
  }
}

export const idOf = (data: UploadItem['data']): string =>
  data.id ?? (data.additionalData!.createDocument as { id: string }).id;
