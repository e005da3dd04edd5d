import { AppConfig } from '~/kernel/config/AppConfig';
import { platform } from '~/kernel/base/platform';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import type { FileUpload } from '~/kernel/device/files/FileBackend';
import { FileCodes } from '~/kernel/device/files/FileCodes';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { download } from '~/kernel/downloads/download';
import { MongoId } from '~/kernel/ids/MongoId';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { isForeignPage } from '~/kernel/text/isForeignPage';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { QueryBuilder } from '~/server/rest/QueryBuilder';
import { RestService } from '~/server/rest/RestService';
import type { UploadData } from '~/vocabulary/events/UploaderEvents';
import { UploadType } from '~/vocabulary/UploadType';
import { BaseUploadProcessor } from './BaseUploadProcessor';
import { CacheAttachmentMover } from './CacheAttachmentMover';
import { copyFile } from './copyFile';
import { blobToDataUrl, canvasToBlob, dataUrlToBlob } from './pictureData';
import { codeOf, UploadCodes } from './UploadCodes';
import { UploadCopies } from './UploadCopies';
import { Uploader, type UploaderClass } from './Uploader';
import type { Upload, UploadEnd, UploadItem, UploadRequest, UploadRequestOptions } from './UploadProcessor';

const { DOCUMENT_SELECT, TYPE_BASE64, UPLOAD_FROM_URL } = UploadType;

/**
 * Bytes per millisecond over a weak signal. With one limit for all, a large photo would be cut off at every attempt.
 */
const SLOWEST_SPEED = 10;
const MAX_READ_BYTES = 30_000_000;

type StoredAttachment = Pick<UploadData, 'ancestry' | 'latitude' | 'longitude'> & { urlToFile?: string };

const service = new RestService();

const real = {
  rest: service as Pick<RestService, 'upload' | 'uploadBase64' | 'uploadFromUrl'>,
  /** From the server: what the app holds may be older than a colleague's marks. */
  readAttachment: async (id: string): Promise<StoredAttachment | undefined> =>
    (
      await service.get<StoredAttachment[] | null>('/attachment', { queryParams: { ids: id, includeArchived: true } })
    )?.[0],
  readStored: (address: string): Promise<Blob> => download(address, 'blob'),
  files: FileApi as Pick<FileApiClass, 'upload'>,
  copies: UploadCopies as Omit<typeof UploadCopies, 'install' | 'list'>,
  mover: CacheAttachmentMover as Pick<typeof CacheAttachmentMover, 'savePath'>,
  queue: Uploader as Pick<UploaderClass, 'updateUploadItemByCriteria'>,
  isNative: () => platform.isNative,
};

const giveTime = <Options extends { timeout: number }>(options: Options, size: number): Options => ({
  ...options,
  timeout: Math.max(options.timeout, size / SLOWEST_SPEED),
});

/** Phones know no type for drawings, and tell none for some photos, whose addresses may end in a number. */
const guessType = (name = '') =>
  FileUtils.getExtension(name) && !FileUtils.isImageByFilename(name) ? 'application/octet-stream' : 'image/jpeg';

/** What the phone's transfer returns. An answer that is no JSON counts as an empty one. */
function readBody(text?: string): { error?: unknown; code?: string | number } {
  try {
    return (JSON.parse(text ?? '') as object | null) ?? {};
  } catch {
    return {};
  }
}

/**
 * Sends files of tasks and documents. On a phone each is copied first, and the copy is sent: whatever happens to the
 * app or to the file that the user picked, the upload goes on.
 */
export class AttachmentUploadProcessor extends BaseUploadProcessor {
  private readonly parts: typeof real;
  /** Where the server keeps the newest picture that each user has sent from here, by user and attachment. */
  private readonly sentPictures = new Map<string, Promise<string | undefined>>();

  constructor(
    name: string,
    private readonly uploadPath?: string,
    parts: Partial<typeof real> = {},
  ) {
    super(name);
    this.parts = { ...real, ...parts };
  }

  getUploadPath(): string {
    return this.uploadPath ?? `${AppConfig.server.nServiceUrl}/attachment`;
  }

  getUploadPathFromUrl(): string {
    return `${this.getUploadPath()}/url`;
  }

  checkData(upload: Upload): void {
    const { item, content } = upload;
    // Files of the same name must not share a copy.
    item.data.newFileName ??= item.id;
    if (item.data.formerAddress) void this.letNextReplace(item);
    // A few pictures as text would fill the stored list of a phone.
    if (typeof content !== 'string' || (item.data.type === TYPE_BASE64 && this.parts.isNative())) return;
    item.data.object = content;
    upload.content = undefined;
  }

  async preprocess(upload: Upload): Promise<void> {
    const { item, content } = upload;
    if (content instanceof HTMLCanvasElement) upload.content = await canvasToBlob(content);
    if (content instanceof File && !this.parts.isNative()) upload.content = await copyFile(content);
    if (!this.parts.isNative() || item.data.type === UPLOAD_FROM_URL) return;
    try {
      await this.keepCopy(upload);
    } catch (failure) {
      const hasSource = Boolean(upload.content ?? item.data.object);
      if (codeOf(failure) === FileCodes.NOT_FOUND_ERR || !hasSource) throw failure;
      await this.keepInMemory(upload);
    }
  }

  request(upload: Upload, { resend, makeNew, ...options }: UploadRequestOptions): UploadRequest {
    const { item } = upload;
    const { data } = item;
    // Taken now: after a pause, somebody else may be logged in.
    const settings = { headers: this.getUploadHeaders(), ...options };
    const { additionalData } = data;
    const { rest } = this.parts;
    // The server knows a document by the id in its fields, and creates it once.
    const once = { ...settings, additionalData, isRepeatable: true };
    if (data.type === UPLOAD_FROM_URL) {
      return rest.uploadFromUrl(this.getUploadPathFromUrl(), { ...once, data: data.object }, 'post');
    }
    if (data.type === DOCUMENT_SELECT) {
      return this.whenRead(this.readFile(upload), (file) =>
        rest.upload(this.getUploadPath(), { ...giveTime(once, file.size), data: file }, 'post'),
      );
    }
    if (data.type === TYPE_BASE64) {
      return this.whenRead(
        this.readPicture(upload),
        (text) => rest.uploadBase64(this.addQuery(item), { ...giveTime(settings, text.length), data: text }),
        (text) => this.keepOthersMarks(upload, text, makeNew),
      );
    }
    const sendFromPage = () =>
      this.whenRead(this.readFile(upload), (file) =>
        rest.upload(this.addQuery(item), { ...giveTime(settings, file.size), data: file }),
      );
    if (!this.parts.isNative() || upload.content) return sendFromPage();
    return this.askIfUnclear(item, this.sendFromPhone(item, { resend, makeNew, ...settings }), sendFromPage);
  }

  onRemove({ item }: Upload, end: UploadEnd): void {
    const { type, id, formerAddress } = item.data;
    if (end === 'sent' && id && formerAddress) {
      this.sentPictures.set(
        `${item.userId} ${id}`,
        this.readAddress(id).catch(() => undefined),
      );
      void this.letNextReplace(item);
    }
    if (!this.parts.isNative() || type === UPLOAD_FROM_URL) return;
    const path = this.parts.copies.pathOf(item);
    if (end === 'sent' && id) this.parts.mover.savePath(id, path, formerAddress);
    else void this.parts.copies.remove(path);
  }

  private async keepCopy(upload: Upload): Promise<void> {
    const { copies } = this.parts;
    const { data } = upload.item;
    let path = copies.pathOf(upload.item);
    // Earlier versions of the app stored a marked picture as text in the list.
    const picture = data.type === TYPE_BASE64 ? data.object : undefined;
    const content = (upload.content ?? picture) as Blob | string | undefined;
    if (content !== undefined) {
      const file = typeof content === 'string' ? await dataUrlToBlob(content) : content;
      await copies.write(path, file);
      data.mimeType = file.type;
    } else if (data.object) {
      // Earlier versions let photos of the same name share a copy.
      const own = copies.pathOf({ id: upload.item.id, data: { ...data, uploadPhotoPath: undefined } });
      try {
        data.mimeType = await copies.take(data.object, own);
        path = own;
      } catch (failure) {
        // The source has gone, but an earlier run may have copied it.
        if (!(await copies.has(path))) throw failure;
      }
    } else if (!(await copies.has(path))) throw { code: FileCodes.NOT_FOUND_ERR };
    data.uploadPhotoPath = path;
    upload.content = undefined;
  }

  /** For a phone without room, or without its file storage. */
  private async keepInMemory(upload: Upload): Promise<void> {
    const { content, item } = upload;
    if (content instanceof File) upload.content = await copyFile(content);
    else if (typeof content === 'string') upload.content = await dataUrlToBlob(content);
    else if (!content) upload.content = await this.parts.copies.readSource(item.data.object!);
    item.data.mimeType = (upload.content as Blob).type;
  }

  private async isSmall(item: UploadItem): Promise<boolean> {
    const { copies } = this.parts;
    const size = await copies.sizeOf(copies.pathOf(item));
    return size !== undefined && size <= MAX_READ_BYTES;
  }

  /**
   * The phone's transfers tell no refusal from a lost connection. A request of the page does, but has the whole file in
   * its memory.
   */
  private askIfUnclear(
    item: UploadItem,
    transfer: HttpRequest<unknown>,
    ask: () => HttpRequest<unknown>,
  ): HttpRequest<unknown> {
    let running = transfer;
    let isCancelled = false;
    const answer = transfer.asPromise().catch(async (failure: unknown) => {
      const isUnclear = codeOf(failure) === UploadCodes.noAnswer && (await this.isSmall(item));
      if (!isUnclear || isCancelled) throw failure;
      running = ask();
      return running;
    });
    return new HttpRequest(answer, () => {
      isCancelled = true;
      running.cancel();
    });
  }

  private async readFile({ item, content }: Upload): Promise<Blob> {
    if (content instanceof Blob) return content;
    const { uploadPhotoPath, originalName = '', mimeType } = item.data;
    const copy = await this.parts.copies.read(uploadPhotoPath ?? '', mimeType);
    return new File([copy], originalName, { type: mimeType });
  }

  private async readPicture(upload: Upload): Promise<string> {
    if (upload.item.data.object) return upload.item.data.object;
    return blobToDataUrl(await this.readFile(upload));
  }

  /**
   * The user draws his next marks over those that he has sent. Without their address, a restarted app would take them
   * for somebody else's.
   */
  private async letNextReplace({ userId, data: { id } }: UploadItem): Promise<void> {
    const address = await this.sentPictures.get(`${userId} ${id}`);
    if (!address) return;
    this.parts.queue.updateUploadItemByCriteria((next) => {
      const isNext = next.userId === userId && next.data.id === id && Boolean(next.data.formerAddress);
      if (isNext) next.data.ownAddress = address;
      return isNext;
    });
  }

  private async readAddress(id: string): Promise<string | undefined> {
    const { urlToFile } = (await this.parts.readAttachment(id)) ?? {};
    return urlToFile && StorageHelper.toStorageUrl(urlToFile);
  }

  /**
   * A marked picture replaces the whole file. If somebody else has replaced it since the user opened it, his marks
   * would be lost, so this picture becomes a further file beside it.
   */
  private async keepOthersMarks(
    { item }: Upload,
    picture: string,
    makeNew: UploadRequestOptions['makeNew'],
  ): Promise<void> {
    const { id, formerAddress, ownAddress, attachId: _, ...data } = item.data;
    if (!id || !formerAddress) return;
    const sent = await this.sentPictures.get(`${item.userId} ${id}`);
    const stored = await this.parts.readAttachment(id);
    const address = stored?.urlToFile && StorageHelper.toStorageUrl(stored.urlToFile);
    if (!stored || !address || [formerAddress, ownAddress, sent].includes(address)) return;
    // An earlier attempt may have arrived although nobody heard the answer.
    if (await this.isStored(picture, address)) return;
    const { ancestry, latitude, longitude } = stored;
    const { id: parentId, type: parentType } = PathUtils.getLastPathChunk(ancestry);
    if (!parentId || !parentType) return;
    const place = { ancestry, parentId, parentType, latitude, longitude };
    await makeNew({ ...data, ...place, id: MongoId.create(), owner: item.userId });
  }

  private async isStored(picture: string, address: string): Promise<boolean> {
    const stored = await this.parts.readStored(address).then(blobToDataUrl, () => '');
    // Without the media type, which the server may name otherwise.
    return stored.split(',').at(-1) === picture.split(',').at(-1);
  }

  private addQuery({ data }: UploadItem): string {
    const { id, originalName, parentId, parentType, latitude, longitude } = data;
    return QueryBuilder.addParams(this.getUploadPath(), {
      id,
      originalName,
      parentId,
      parentType,
      latitude,
      longitude,
    });
  }

  /** A request that begins when its content has been read, and `prepare` has ended. */
  private whenRead<Content>(
    content: Promise<Content>,
    send: (content: Content) => HttpRequest<unknown>,
    prepare?: (content: Content) => Promise<void>,
  ): HttpRequest<unknown> {
    let request: HttpRequest<unknown> | undefined;
    let isCancelled = false;
    const begin = async () => {
      const read = await content.catch((failure: { code?: number } | undefined) => {
        throw { code: `u${failure?.code ?? FileCodes.UNKNOWN}` };
      });
      await prepare?.(read);
      if (isCancelled) throw undefined;
      request = send(read);
      return request;
    };
    return new HttpRequest(begin(), () => {
      isCancelled = true;
      request?.cancel();
    });
  }

  /** The phone's transfers have no time limit, and one that never ends would hold back all later files. */
  private sendFromPhone(
    item: UploadItem,
    { resend, headers, timeout, onUploadProgress }: UploadRequestOptions & { headers: Record<string, string> },
  ): HttpRequest<unknown> {
    let reject: (failure?: unknown) => void;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const abort = (failure?: unknown) => {
      transfer.onAbort?.();
      transfer.aborted = true;
      reject(failure);
    };
    const awaitProgress = (size = 0) => {
      clearTimeout(timer);
      timer = setTimeout(() => abort({ code: UploadCodes.noAnswer }), giveTime({ timeout }, size).timeout);
    };
    const transfer: FileUpload = {
      headers,
      resend,
      mimeType: item.data.mimeType || guessType(item.data.originalName),
      httpMethod: 'PUT',
      onProgress: (total, loaded) => {
        awaitProgress(total);
        onUploadProgress({ total, loaded });
      },
    };
    const answer = new Promise((resolve, fail) => {
      reject = fail;
      awaitProgress();
      this.parts.files.upload(this.addQuery(item), this.parts.copies.pathOf(item), transfer, (failed, code, result) => {
        const body = readBody(result?.response);
        if (isForeignPage(result?.response)) fail({ code: UploadCodes.noAnswer });
        else if (failed || body.error) fail({ ...body, code: `u${body.error ? body.code : code}` });
        else resolve(body);
      });
    }).finally(() => clearTimeout(timer));
    return new HttpRequest(answer, () => abort());
  }
}
