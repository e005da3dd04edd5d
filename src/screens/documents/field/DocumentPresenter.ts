import equal from 'fast-deep-equal';
import { action, computed, makeObservable, observableRef, runInAction } from 'mobx';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { sameUser } from '~/server/session/sameUser';
import type { Document } from '~/entities/document/Document';
import { DocumentStatus } from '~/entities/document/DocumentStatus';
import type { DocumentItem } from '~/components/files/FileUploader';
import type { UploadEntry } from '~/components/files/UploadEntry';
import { takePhoto } from '../camera/takePhoto';
import { DocumentUIController } from './DocumentUIController';
import { type DocumentFile, FileMapper } from './FileMapper';

/** A document's id, a document, or the address of a file that is to become one. */
export type DocumentValue = string | Partial<DocumentFile>;

/** How long the user sees that a file has arrived. */
const SHOW_DONE_MS = 1000;
/** A colleague's phone may have been offline for weeks before it sends a form, and the files follow the form. */
const LATEST_ARRIVAL_MS = 30 * 24 * 3_600_000;

const logger = makeLogger('document-presenter');

/** A document of the field. While it has an upload, it is on its way to the server. */
interface Entry {
  file: DocumentFile;
  upload?: UploadEntry;
  /** The form has come without this document once, and the document was kept. */
  hasReturned?: boolean;
}

const toFile = (value: DocumentValue) => FileMapper.toFileDto(typeof value === 'string' ? { id: value } : value);

/** An address is still to become a document, and has no id yet. */
const isSame = (file: DocumentFile, { id, url }: DocumentFile) => (file.id ? file.id === id : file.url === url);

/** Scripts of the organisation can write anything into a form. What names no file is left out. */
function toFiles(values: readonly DocumentValue[]): DocumentFile[] {
  const files = values.filter(Boolean).map(toFile);
  const isUsable = ({ id, url, status }: DocumentFile) => (id ? !status || status === DocumentStatus.UPLOADED : url);
  return files.filter((file, index) => isUsable(file) && files.findIndex((other) => isSame(file, other)) === index);
}

/**
 * Whether a document that the server does not know may still be uploaded. Its id begins with the time of its creation.
 */
const mayArrive = (id: string) => Date.now() - parseInt(id.slice(0, 8), 16) * 1000 < LATEST_ARRIVAL_MS;

/**
 * The documents in the value of a form's field. The list has all of them from the start, some by their id only, so
 * whatever is written back to the form lacks none.
 */
export class DocumentPresenter {
  private entries: readonly Entry[] = [];
  /** What the form has, each document as it is known now. */
  private values: readonly DocumentFile[] = [];
  private readonly releases = new Set<Release>();

  constructor(private readonly controller = DocumentUIController) {
    makeObservable<this, 'entries' | 'values' | 'show' | 'change' | 'replace'>(this, {
      entries: observableRef,
      values: observableRef,
      items: computed,
      uploads: computed,
      renderItems: computed,
      documents: computed,
      show: action,
      change: action,
      replace: action,
      unmount: action,
    });
  }

  get items(): readonly DocumentFile[] {
    return this.entries.map(({ file }) => file);
  }

  get uploads(): ReadonlyMap<string, UploadEntry> {
    return new Map(this.entries.flatMap(({ file, upload }) => (file.id && upload ? [[file.id, upload]] : [])));
  }

  get renderItems(): DocumentItem[] {
    return this.entries.flatMap(({ file: { id, name, url, size }, upload }) =>
      id && (name || upload) ? { id, name, size, url: StorageHelper.toStorageUrl(url) } : [],
    );
  }

  /**
   * The form's value while the server cannot be reached: what could not be read is named by its id. A new document is
   * not: two people may add the first one of a field, and two ids could also be the one person whom each has chosen.
   */
  get documents(): DocumentValue[] {
    const stored = this.items.filter(({ status }) => status === DocumentStatus.UPLOADED);
    const others = this.items.filter(({ status }) => !status);
    return [...stored, ...others.map((file) => (file.id && !this.uploads.has(file.id) ? file.id : file))];
  }

  /**
   * Naming the same documents by their ids, as when the connection drops, changes nothing that would have to be saved.
   */
  isInForm(value: readonly DocumentValue[]): boolean {
    const files = value.map(toFile);
    return (
      files.length === this.values.length && files.every((file) => this.values.some((other) => equal(file, other)))
    );
  }

  /**
   * Whether the form has the same documents already, and only lacks what is known of them since their files have
   * arrived.
   */
  isCompleted(value: readonly DocumentValue[]): boolean {
    const [ids, known] = [value.map(toFile), this.values].map((files) => files.map(({ id }) => id));
    return ids!.every(Boolean) && equal(ids, known);
  }

  uploadingFilesByIds(ids: readonly string[]): ReadonlyMap<string, UploadEntry> {
    return new Map([...this.uploads].filter(([id]) => ids.includes(id)));
  }

  async setValues(values: readonly DocumentValue[]): Promise<void> {
    const given = toFiles(values);
    const addresses = given.filter((file) => !file.id && !this.items.some((item) => isSame(file, item)));
    this.show(given);
    for (const address of addresses) void this.addAddress(address);
    await this.readDocuments(given.flatMap(({ id, status }) => (id && !status && !this.uploads.has(id) ? id : [])));
  }

  /** Whether the form names this document, but it could not be read, and so is not shown. */
  isMissing(id: string): boolean {
    return this.entries.some(({ file, upload }) => file.id === id && !file.name && !upload);
  }

  readMissing(): Promise<void> {
    return this.readDocuments(this.items.flatMap(({ id }) => (id && this.isMissing(id) ? id : [])));
  }

  /** Returns the ids of the new documents. */
  addFiles(files: readonly File[]): Promise<string[]> {
    return Promise.all(
      files.map((file) =>
        this.add(file, (onEnd) =>
          this.controller.createDocument((documents) => documents.createUploadObjectFromFile(file), onEnd),
        ),
      ),
    );
  }

  /** Only on a phone, whose camera gives a file. */
  async onTakePhoto(callback: (ids: readonly string[]) => void): Promise<void> {
    const isSameUser = sameUser();
    const photo = await takePhoto();
    if (typeof photo !== 'string' || !isSameUser()) return;
    const create = (onEnd: (document?: Partial<Document>) => void) =>
      this.controller.createDocument((documents) => documents.createUploadObjectFromURI(photo), onEnd);
    callback([await this.add(photo, create)]);
  }

  /** If the document is still in the upload queue, its upload goes on. */
  removeDocumentById(id: string): void {
    this.change(id, () => undefined);
  }

  unmount(): void {
    for (const release of this.releases) release();
    this.releases.clear();
    this.entries = this.values = [];
  }

  private show(given: readonly DocumentFile[]): void {
    const entries = given.map((file): Entry => {
      const known = this.entries.find((entry) => isSame(file, entry.file));
      if (known && (known.upload || !file.status)) return known;
      return file.id ? { file } : { file, upload: { file: file.url, isLoaded: false } };
    });
    const others = this.entries.flatMap((entry) => {
      const isIn = (files: readonly DocumentFile[]) => files.some((other) => isSame(other, entry.file));
      if (!entry.file.id || !entry.upload || isIn(given)) return [];
      // The form hears of a new upload in a moment.
      if (!isIn(this.values)) return entry;
      // The form has come without a document that is still being uploaded. Nobody else can see that document, so a
      // colleague has only saved at the same time, and it stays. If the form comes without it again, a hook removes it
      // on purpose.
      return entry.hasReturned ? [] : { ...entry, hasReturned: true };
    });
    this.values = given.map((file, index) => (file.id ? entries[index]!.file : file));
    this.entries = [...entries, ...others];
  }

  /** Without a next state, the document leaves the list. */
  private change(id: string, next: (entry: Entry) => Entry | undefined): void {
    this.entries = this.entries.flatMap((entry) => (entry.file.id === id ? (next(entry) ?? []) : entry));
  }

  /** Completes documents that are known by their id; without one, the document is gone. */
  private replace(id: string, document?: DocumentFile): void {
    this.change(id, () => document && { file: document });
    this.values = this.values.flatMap((item) => (item.id === id ? (document ?? []) : item));
  }

  private async add(
    file: UploadEntry['file'],
    create: (onEnd: (document?: Partial<Document>) => void) => Promise<string>,
  ): Promise<string> {
    const id: string = await create((document) => this.finish(id, document));
    const entry = { file: FileMapper.toFileDto({ id }), upload: { file, isLoaded: false } };
    runInAction(() => (this.entries = [...this.entries, entry]));
    return id;
  }

  private async addAddress(address: DocumentFile): Promise<void> {
    const id: string = await this.controller.createDocument(
      (documents) => documents.createUploadObjectFromUrl(address.url),
      (document) => this.finish(id, document && { size: address.size, ...document }),
    );
    const toNamed = (entry: Entry) =>
      !entry.file.id && isSame(address, entry.file) ? { ...entry, file: { ...entry.file, id } } : entry;
    runInAction(() => (this.entries = this.entries.map(toNamed)));
  }

  /** With `isInForm`, the form had the document before this presenter, and its details are no edit. */
  private finish(id: string, document?: Partial<Document>, isInForm = false): void {
    if (!this.uploads.has(id)) return;
    if (!document) {
      notify('error', 'attachments.errors.uploadFail');
      return this.change(id, () => undefined);
    }
    this.change(id, (entry) => ({ ...entry, upload: { ...entry.upload!, isLoaded: true } }));
    const timer = setTimeout(() => {
      const stored = FileMapper.toFileDto(document);
      if (isInForm) this.replace(id, stored);
      else this.change(id, ({ file }) => ({ file: { ...stored, size: stored.size || file.size } }));
      // The server's answer to a file that it already has lacks the document.
      void this.readMissing();
    }, SHOW_DONE_MS);
    this.releases.add(() => clearTimeout(timer));
  }

  private async readDocuments(ids: readonly string[]): Promise<void> {
    if (!ids.length) return;
    const queued = this.controller.getQueued();
    for (const id of ids) {
      const upload = queued.get(id);
      if (!upload || this.uploads.has(id)) continue;
      this.change(id, ({ file }) => ({ file, upload }));
      this.releases.add(this.controller.followUpload(id, (document) => this.finish(id, document, true)));
    }
    const unknown = ids.filter((id) => !queued.has(id));
    if (!unknown.length) return;
    // The name comes from the server, so a document that has one by now and is missing in the answer was deleted.
    const arrived = new Set(this.items.filter(({ name }) => name).map(({ id }) => id));
    try {
      const found = new Map(
        (await this.controller.getDocumentsByIds(unknown)).map((document) => [document.id, document]),
      );
      for (const id of unknown) {
        if (found.has(id)) this.replace(id, FileMapper.toFileDto(found.get(id)));
        else if (arrived.has(id) || !mayArrive(id)) this.replace(id);
      }
    } catch (failure) {
      logger.warn('the documents of a form could not be read', failure);
    }
  }
}
