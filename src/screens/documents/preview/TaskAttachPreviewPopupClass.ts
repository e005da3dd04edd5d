import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { whileShown } from '~/kernel/base/whileShown';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { FileApi } from '~/kernel/device/files/FileApi';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { toPageAddress } from '~/kernel/device/files/toPageAddress';
import { OpenExternal } from '~/kernel/device/outside/OpenExternal';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { sameUser } from '~/server/session/sameUser';
import { whenServerAnswers } from '~/server/session/whenServerAnswers';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { Acl } from '~/access/Acl';
import type { Attachment } from '~/entities/attachment/Attachment';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { AppStore } from '~/offline-store/store/AppStore';
import { AttachCacherStatus } from '~/offline-store/uploads/AttachCacherStatus';
import { Uploader } from '~/offline-store/uploads/Uploader';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { UploadType } from '~/vocabulary/UploadType';
import { buildMapSearchUrl } from '../map/buildMapSearchUrl';
import { requestReverseGeocode } from '../map/requestReverseGeocode';
import type { AttachmentRenderView } from '../markup/AttachmentRenderView';
import type { Mark } from '../markup/DrawQueue';
import { fitPicture } from './fitPicture';
import { ZoomImage } from './ZoomImage';

/** What is shown: an attachment, or a photo that has not reached the server yet. */
interface ShownFile {
  path: string;
  /** Has the extension of the file, which `path` may lack. */
  name: string;
  title: string;
  attachment?: Attachment;
  /** Where the server kept the file when it was opened. */
  address?: string;
  place: { latitude?: unknown; longitude?: unknown; address?: string | null };
}

type Part =
  | 'attach-image-container'
  | 'attach-loading'
  | 'btn-edit-attachment'
  | 'geo-location-panel'
  | 'no-attach-title'
  | 'open-external-title'
  | 'toolbox';

const PARTS: readonly Part[] = [
  'attach-image-container',
  'attach-loading',
  'btn-edit-attachment',
  'geo-location-panel',
  'no-attach-title',
  'open-external-title',
  'toolbox',
];
const ID_KEY = 'attach-id';
/** In the address while the user draws, so that a step back ends the drawing and not the preview. */
const MARKUP_KEY = 'markup';
/** What a canvas gives that is larger than the browser allows. */
const NO_PICTURE = 'data:,';
const HIDDEN = 'tq-hide';
/** Lets the popup show what it opens before another app covers it. */
const OPEN_AFTER_MS = 100;

const logger = makeLogger('attachment-preview');

const toDraftPlace = ({ id }: Attachment) => `marks ${id}`;
const toMediaType = (extension: string) => `image/${extension === 'jpg' ? 'jpeg' : extension}`;
const toNumber = (value: unknown) => (value === null || value === '' ? NaN : Number(value));

function openAttachmentExternally(path: string): void {
  setTimeout(
    () =>
      OpenExternal(
        path,
        () => {},
        () => notify('error', 'attachments.errors.open'),
      ),
    OPEN_AFTER_MS,
  );
}

/**
 * Only with `crossOrigin` does the browser let the app read a marked picture of another server. A server that does not
 * allow it refuses the picture.
 */
async function loadPicture(address: string, crossOrigin: 'anonymous' | null): Promise<HTMLImageElement> {
  const picture = Object.assign(new Image(), { crossOrigin, src: address });
  await picture.decode();
  return picture;
}

async function readAttachment(id: string): Promise<Attachment | undefined> {
  await awaitStartContexts();
  return (await DomainContextProvider.queryByType(ObjectType.ATTACHMENT).getById(id)) ?? undefined;
}

/**
 * Shows one file over the page from which it was opened. A picture can be zoomed and marked up; others open outside.
 */
export class TaskAttachPreviewPopupClass extends BasePopupPageClass {
  private readonly scope: { coordinates: string; address: string; linkToMap?: string } = {
    coordinates: '',
    address: '',
  };
  private readonly openings = latestOnly();
  private readonly retries = whileShown(() => [whenServerAnswers(() => this.retry())]);
  private isMissing = false;
  private watcher?: ScopeWatcher;
  private zoom?: ZoomImage;
  private picture?: HTMLImageElement;
  private editor?: AttachmentRenderView;
  /** Whether the user of the editor is logged in. When the end of his session hides the photo, he is not any more. */
  private isEditorsUser = () => false;
  private shownFile?: ShownFile;
  /**
   * Marks that were not saved when another page took over, as after a tap on a notice. They return with their photo.
   */
  private left?: { id: string; marks: readonly Mark[]; isSameUser: () => boolean };
  private onClose?: () => void;

  constructor() {
    super({
      id: 'show-task-attach-preview',
      viewId: 'edit-task-v2/show-preview',
      key: 'task-attach',
      weight: 112,
      parentPageId: [
        'edit-task',
        'project-attachments',
        'project-remarks',
        'editor',
        'sheet-tasks',
        'msp-task-tasks',
        'favorite',
      ],
      closeByClick: true,
      overflow: true,
      fixAsChild: true,
    });
    window.addEventListener('resize', () => this.fit());
    askBeforeLeaving(() => Boolean(this.editor?.isChanged() || this.left?.isSameUser()));
    if (Helper.isNative) Broadcast.on(DeviceEvents.pause, () => this.keepMarks());
  }

  /** For the opening that follows: lets the opener restore its address. */
  setOnClose(callback: () => void): void {
    this.onClose = callback;
  }

  override hasAccess(): boolean {
    return RouteCommander.isExist(ID_KEY);
  }

  override prepareDomContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    const container = content.find('.canvas-container')[0]!;
    this.zoom = new ZoomImage(container, content.find('.attach-image-container')[0]!);
    onTap(content, 'btn-close-attachment', () => this.leave());
    onTap(content, 'btn-edit-attachment', () => void this.edit().catch(showFailure));
    onTap(content, 'open-external-title', () => this.shownFile && openAttachmentExternally(this.shownFile.path));
  }

  override onBeforeShow(): void {
    this.load(openAttachmentExternally);
    this.retries.onShow();
  }

  override onHide(): void {
    this.retries.onHide();
    this.openings.drop();
    const { id } = this.shownFile?.attachment ?? {};
    if (id && this.editor?.isChanged())
      this.left = { id, marks: this.editor.takeMarks(), isSameUser: this.isEditorsUser };
    this.endEditing();
    this.zoom?.stopDrag();
    this.zoom?.reset();
    this.picture?.remove();
    this.picture = this.shownFile = this.onClose = undefined;
  }

  override onRouteChanged(): void {
    if (!this.editor || RouteCommander.isExist(MARKUP_KEY)) return;
    if (!this.editor.isChanged()) return this.showWithoutTools();
    const goOn = () => RouteCommander.setKey(MARKUP_KEY, true);
    ConfirmPlugin.confirm('{{attachments.closePreview}}', () => this.showWithoutTools(), goOn);
  }

  override onOveflowClick(): false {
    this.leave();
    return false;
  }

  private load(openOther?: (path: string) => void): void {
    const isNewest = this.openings.next();
    this.show('attach-loading');
    this.showAttachment(isNewest, openOther).catch((failure: unknown) => {
      logger.error('the file could not be shown', failure);
      if (isNewest()) this.show('no-attach-title');
    });
  }

  /** A phone may have had no network. By now its user doesn't expect another program to open by itself. */
  private retry(): boolean {
    if (!this.isMissing) return false;
    this.load();
    return true;
  }

  private show(...parts: Part[]): void {
    this.isMissing = parts.includes('no-attach-title');
    for (const part of PARTS) this.content?.find(`.${part}`).toggleClass(HIDDEN, !parts.includes(part));
  }

  private reveal(part: Part, isShown = true): void {
    this.content?.find(`.${part}`).toggleClass(HIDDEN, !isShown);
  }

  private async showAttachment(isNewest: () => boolean, openOther?: (path: string) => void): Promise<void> {
    const file = await this.findFile(RouteCommander.getKey(ID_KEY)!);
    if (!isNewest()) return;
    this.shownFile = file;
    if (!file) return this.show('no-attach-title');
    if (Uploader.detectFileType(file.name) === 'image') return this.showPicture(file, isNewest);

    this.offerToOpen(file);
    openOther?.(file.path);
  }

  private offerToOpen({ title: name }: ShownFile): void {
    const title = translateText(Helper.isNative ? 'attachments.externalOpen' : 'attachments.preview');
    this.content?.find('.open-external-title .btn-link-uppercase').text(`${title} : `);
    this.content?.find('.attach-name').text(name);
    this.show('open-external-title');
  }

  private async findFile(id: string): Promise<ShownFile | undefined> {
    const attachment = await readAttachment(id);
    if (attachment) {
      const path = await new Promise<string>((resolve) =>
        AttachCacherStatus.getAttachFromEntity(attachment, (error, found) => resolve(error ? '' : found)),
      );
      const { urlToFile: address, originalName } = attachment;
      const name = address || path;
      return path ? { path, name, title: originalName || name, attachment, address, place: attachment } : undefined;
    }
    const { uploadPhotoPath: name, originalName } =
      (Uploader.getItem(id) ?? Uploader.getUploadOfAttachment(id))?.data ?? {};
    return name ? { path: FileApi.getFilePath(name), name, title: originalName || name, place: {} } : undefined;
  }

  private async showPicture(file: ShownFile, isNewest: () => boolean): Promise<void> {
    const { path, title, attachment, place } = file;
    const isInText = path.startsWith('data:');
    const address = isInText ? path : toPageAddress(path);
    const picture = await loadPicture(address, 'anonymous')
      .catch(() => loadPicture(address, null))
      .catch(() => undefined);
    if (!isNewest()) return;
    if (!picture) {
      const isHere = OnlineCheck.isOnline() || !path.startsWith('http');
      // Some phones name their HEIC photos as JPEG. Another program may know the format.
      return isHere ? this.offerToOpen(file) : this.show('no-attach-title');
    }

    picture.alt = title;
    picture.draggable = false;
    this.picture = picture;
    this.content?.find('.canvas-container').empty().append(picture);
    this.show('attach-image-container');
    this.fit();
    this.zoom?.startDrag();
    // After a reload of the page, the rights may come later than the picture.
    await awaitRights();
    if (!isNewest()) return;
    // A photo that still waits for its upload has no attachment that could take the marks.
    const canEdit =
      attachment &&
      picture.crossOrigin &&
      AppStore.isMainMode() &&
      Acl.hasAccessByEntity('attachment.create', attachment);
    if (canEdit) await this.readKept(attachment);
    if (!isNewest()) return;
    this.reveal('btn-edit-attachment', Boolean(canEdit));
    if (canEdit && this.findLeft(attachment)) void this.edit().catch(showFailure);
    await this.showPlace(place, isNewest);
  }

  private async showPlace(place: ShownFile['place'], isNewest: () => boolean): Promise<void> {
    const [latitude, longitude] = [toNumber(place.latitude), toNumber(place.longitude)];
    const { scope } = this;
    scope.coordinates = scope.address = '';
    if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) return;
    scope.coordinates = `${latitude.toFixed(6)}/${longitude.toFixed(6)}`;
    // Without a maps service, the place is plain text.
    scope.linkToMap = buildMapSearchUrl(latitude, longitude);
    this.reveal('geo-location-panel');
    const address = place.address || (await requestReverseGeocode(latitude, longitude));
    if (isNewest()) scope.address = address;
  }

  private fit(): void {
    const { picture } = this;
    if (!picture) return;
    const { naturalWidth: width, naturalHeight: height } = picture;
    const header = this.content!.find('.modal-header')[0]!;
    const room = { width: document.documentElement.clientWidth, height: innerHeight - header.offsetHeight };
    const size = fitPicture({ width, height }, room);
    Object.assign(picture.style, { width: `${size.width}px`, height: `${size.height}px` });
    this.zoom?.fit();
    this.editor?.fit();
  }

  private async edit(): Promise<void> {
    const { picture, zoom, shownFile } = this;
    if (!picture || !zoom || !AppStore.isMainMode()) return;
    this.reveal('btn-edit-attachment', false);
    const { AttachmentRenderView: Editor } = await import('../markup/AttachmentRenderView');
    // The popup may have been closed while the editor was loading.
    if (this.picture !== picture || this.editor) return;
    this.reveal('geo-location-panel', false);
    this.reveal('toolbox');
    const marks = this.findLeft(shownFile!.attachment!)?.marks;
    if (marks) {
      this.left = undefined;
      void DraftStorage.save(toDraftPlace(shownFile!.attachment!), '');
    }
    this.isEditorsUser = sameUser();
    this.editor = new Editor({
      picture,
      zoom,
      toolBar: this.content!.find('.toolbox')[0]!,
      type: toMediaType(FileUtils.getExtension(shownFile!.name)),
      marks,
      onSave: (dataUrl) =>
        void this.save(shownFile!, dataUrl).catch((failure: unknown) => {
          if (this.shownFile === shownFile) showFailure(failure);
        }),
    });
    RouteCommander.setKey(MARKUP_KEY, true);
  }

  /** The phone may end the app while another one is in front of it. */
  private keepMarks(): void {
    const { attachment } = this.shownFile ?? {};
    if (!attachment || !this.editor?.isChanged()) return;
    const place = toDraftPlace(attachment);
    void DraftStorage.save(place, JSON.stringify(this.editor.writeMarks()));
    Broadcast.one(DeviceEvents.resume, () => void DraftStorage.save(place, ''));
  }

  /** Finds the marks that an earlier run of the app has kept. */
  private async readKept(attachment: Attachment): Promise<void> {
    const text = Helper.isNative && !this.left && (await DraftStorage.read(toDraftPlace(attachment)));
    if (!text) return;
    const { readMark } = await import('../markup/dragTools');
    this.left = { id: attachment.id, marks: (JSON.parse(text) as string[]).map(readMark), isSameUser: sameUser() };
  }

  private findLeft({ id }: Attachment) {
    return this.left?.id === id && this.left.isSameUser() ? this.left : undefined;
  }

  private showWithoutTools(): void {
    this.endEditing();
    this.reveal('toolbox', false);
    this.reveal('btn-edit-attachment');
    this.zoom?.startDrag();
  }

  private endEditing(): void {
    this.editor?.destroy();
    this.editor = undefined;
  }

  private leave(): void {
    if (this.editor?.isChanged()) ConfirmPlugin.confirm('{{attachments.closePreview}}', () => this.close());
    else this.close();
  }

  private close(): void {
    this.endEditing();
    this.onClose?.();
    RouteCommander.removeKey({ [MARKUP_KEY]: true, [this.options.key!]: true, [ID_KEY]: true });
  }

  /** The popup closes last: if the server cannot be asked, the user still has his marks and can try again. */
  private async save(file: ShownFile, dataUrl: string): Promise<void> {
    if (dataUrl === NO_PICTURE) throw new Error('the picture is too large for the canvas');
    const attachment = await readAttachment(file.attachment!.id);
    const { parentId, parentType } = attachment ?? {};
    const parent =
      parentId && parentType
        ? await DomainContextProvider.queryByType(parentType as ObjectType).getById(parentId)
        : null;
    // Closed meanwhile, perhaps by a first tap on the same button.
    if (this.shownFile !== file) return;
    this.close();
    if (!attachment || !parent) return notify('error', 'project.deleted.attachment');
    const controller = DomainContextProvider.controllerByType(ObjectType.ATTACHMENT);
    controller.replaceAttachment(parent, attachment, dataUrl, UploadType.TYPE_BASE64, file.address);
  }
}
