import equal from 'fast-deep-equal';
import { action, computed, makeObservable, observable, observableShallow, runInAction } from 'mobx';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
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

const toFile = (value: DocumentValue) => FileMapper.toFileDto(typeof value === 'string' ? { id: value } : value);

/** Whether a document that the server does not know may still be uploaded. Its id begins with the time of its creation. */
const mayArrive = (id: string) => Date.now() - parseInt(id.slice(0, 8), 16) * 1000 < LATEST_ARRIVAL_MS;

/**
 * The documents in the value of a form's field. The list has all of them from the start, some by their id only, so whatever is
 * written back to the form lacks none.
 */
export class DocumentPresenter {
  items: readonly DocumentFile[] = [];
  readonly uploads = observable.map<string, UploadEntry>();
  /** The documents that the form has. */
  private values: readonly DocumentFile[] = [];
  private readonly releases = new Set<Release>();

  constructor(private readonly controller = DocumentUIController) {
    makeObservable<this, 'values' | 'change' | 'replace' | 'finish'>(this, {
      items: observableShallow,
      values: observableShallow,
      renderItems: computed,
      documents: computed,
      change: action,
      replace: action,
      finish: action,
      unmount: action,
    });
  }

  get renderItems(): DocumentItem[] {
    return this.items.flatMap(({ id, name, url, size }) =>
      id && (name || this.uploads.has(id)) ? { id, name, size, url: StorageHelper.toStorageUrl(url) } : [],
    );
  }

  /** The form's value while the server cannot be reached: what waits to be uploaded is named by its id. */
  get documents(): DocumentValue[] {
    const stored = this.items.filter(({ status }) => status === DocumentStatus.UPLOADED);
    return [...stored, ...this.items.flatMap(({ id, status }) => (id && !status ? id : []))];
  }

  /** Naming the same documents by their ids, as when the connection drops, changes nothing that would have to be saved. */
  isInForm(value: readonly DocumentValue[]): boolean {
    return equal(value.map(toFile), this.values);
  }

  uploadingFilesByIds(ids: readonly string[]): ReadonlyMap<string, UploadEntry> {
    return new Map([...this.uploads].filter(([id]) => ids.includes(id)));
  }

  async setValues(values: readonly DocumentValue[]): Promise<void> {
    const given = values.map(toFile);
    const known = new Map(this.items.map((item) => [item.id, item]));
    const stored = given.filter(({ id, status }) => id && status === DocumentStatus.UPLOADED);
    const uploading = this.items.filter(({ id }) => id && this.uploads.has(id));
    const byId = new Map(given.filter(({ id, status }) => id && !status).map((item) => [item.id!, item]));
    for (const { id } of uploading) byId.delete(id!);
    const others = [...byId].map(([id, item]) => known.get(id) ?? item);
    const addresses = given.filter(({ id, url }) => !id && !this.items.some((item) => item.url === url));
    this.change([...stored, ...uploading, ...others, ...addresses], true);
    for (const address of addresses) void this.addAddress(address);
    await this.readDocuments([...byId.keys()]);
  }

  /** Looks up again what could not be read, and so is not shown. */
  readMissing(): Promise<void> {
    return this.readDocuments(this.items.flatMap(({ id, name }) => (id && !name && !this.uploads.has(id) ? id : [])));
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
    const photo = await takePhoto();
    if (typeof photo !== 'string') return;
    const create = (onEnd: (document?: Partial<Document>) => void) =>
      this.controller.createDocument((documents) => documents.createUploadObjectFromURI(photo), onEnd);
    callback([await this.add(photo, create)]);
  }

  /** A queued upload goes on. */
  removeDocumentById(id: string): void {
    this.uploads.delete(id);
    this.change(this.items.filter((item) => item.id !== id));
  }

  unmount(): void {
    for (const release of this.releases) release();
    this.releases.clear();
    this.uploads.clear();
    this.items = this.values = [];
  }

  private change(items: readonly DocumentFile[], isInForm = false): void {
    this.items = items;
    if (isInForm) this.values = items;
  }

  /** Completes documents that are known by their id; without one, the document is gone. */
  private replace(id: string, document?: DocumentFile): void {
    const update = (items: readonly DocumentFile[]) =>
      items.flatMap((item) => (item.id === id ? (document ?? []) : item));
    this.items = update(this.items);
    this.values = update(this.values);
  }

  private async add(
    file: UploadEntry['file'],
    create: (onEnd: (document?: Partial<Document>) => void) => Promise<string>,
  ): Promise<string> {
    const id: string = await create((document) => this.finish(id, document));
    runInAction(() => {
      this.uploads.set(id, { file, isLoaded: false });
      this.change([...this.items, FileMapper.toFileDto({ id })]);
    });
    return id;
  }

  /** The address stays in the list until the document has an id. */
  private async addAddress(address: DocumentFile): Promise<void> {
    const id: string = await this.controller.createDocument(
      (documents) => documents.createUploadObjectFromUrl(address.url),
      (document) => this.finish(id, document && { size: address.size, ...document }),
    );
    runInAction(() => {
      this.uploads.set(id, { file: address.url, isLoaded: false });
      this.change(this.items.map((item) => (!item.id && item.url === address.url ? { ...item, id } : item)));
    });
  }

  private finish(id: string, document?: Partial<Document>): void {
    const upload = this.uploads.get(id);
    if (!upload) return;
    if (!document) {
      notify('error', 'attachments.errors.uploadFail');
      this.uploads.delete(id);
      return this.change(this.items.filter((item) => item.id !== id));
    }
    this.uploads.set(id, { ...upload, isLoaded: true });
    const timer = setTimeout(() => {
      runInAction(() => {
        this.uploads.delete(id);
        const stored = FileMapper.toFileDto(document);
        this.change(this.items.map((item) => (item.id === id ? { ...stored, size: stored.size || item.size } : item)));
      });
      // The server's answer to a file that it already has lacks the document.
      void this.readMissing();
    }, SHOW_DONE_MS);
    this.releases.add(() => clearTimeout(timer));
  }

  private async readDocuments(ids: readonly string[]): Promise<void> {
    if (!ids.length) return;
    const queued = this.controller.getQueued();
    for (const id of ids) {
      const name = queued.get(id);
      if (name === undefined || this.uploads.has(id)) continue;
      runInAction(() => this.uploads.set(id, { file: { name }, isLoaded: false }));
      this.releases.add(this.controller.followUpload(id, (document) => this.finish(id, document)));
    }
    const unknown = ids.filter((id) => !queued.has(id));
    if (!unknown.length) return;
    try {
      const found = new Map(
        (await this.controller.getDocumentsByIds(unknown)).map((document) => [document.id, document]),
      );
      for (const id of unknown) {
        // The name comes from the server, so a document that has one and is missing now was deleted.
        const hasArrived = this.items.some((item) => item.id === id && item.name);
        if (found.has(id)) this.replace(id, FileMapper.toFileDto(found.get(id)));
        else if (hasArrived || !mayArrive(id)) this.replace(id);
      }
    } catch (failure) {
      logger.warn('the documents of a form could not be read', failure);
    }
  }
}
