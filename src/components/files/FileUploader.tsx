import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { isOfficeFile, openOfficeFile } from '~/kernel/device/outside/openOfficeFile';
import { confirmDelete } from '../dialogs/confirm/confirmDelete';
import { loadScreen } from '../root/loadScreen';
import { AddFileDropZone } from './AddFileDropZone';
import { FileLoader } from './FileLoader';
import { FileThumbnail, type ShownFile } from './FileThumbnail';
import type { GalleryImage } from './ImageGalleryViewer';
import type { UploadEntry } from './UploadEntry';
import { useObjectUrls } from './useObjectUrls';
import { useUploadIds } from './useUploadIds';

export interface DocumentItem {
  readonly id: string;
  readonly name: string;
  readonly url: string;
  /** In bytes. */
  readonly size?: number;
}

type Ids = readonly string[];

interface Props {
  documentList: readonly DocumentItem[];
  /** Uploads that were started elsewhere. */
  uploadingFilesIds?: Ids;
  getUploadingFilesMapByIds: (ids: Ids) => ReadonlyMap<string, UploadEntry>;
  /** Returns the ids of the uploads that it has started. */
  onAddFiles: (files: File[]) => Promise<Ids>;
  /** Removes a stored document or an upload. */
  onRemoveDocument?: (id: string) => void;
  /** Removes a file whose upload has not begun. */
  onRemoveFile?: (file: File) => void;
  /** In megabytes. */
  fileMaxSize: number;
  maxFiles?: number;
  canAddFile?: boolean;
  disabled?: boolean;
  isMobileScreen?: boolean;
}

const MAX_FILES = 9;

const isPicked = (file: UploadEntry['file']): file is File => file instanceof File;
const nameOf = (file: UploadEntry['file']) => (typeof file === 'string' ? FileUtils.getFileName(file) : file.name);

/** Tiles of stored documents, of uploads and of files whose upload is about to begin, with a box to add more. */
export const FileUploader = observer(
  ({
    documentList,
    uploadingFilesIds,
    getUploadingFilesMapByIds,
    onAddFiles,
    onRemoveDocument,
    onRemoveFile,
    fileMaxSize,
    maxFiles = MAX_FILES,
    canAddFile = false,
    disabled = false,
    isMobileScreen = false,
  }: Props) => {
    const tracked = useUploadIds(uploadingFilesIds);
    const [pendingFiles, setPendingFiles] = useState<readonly File[]>([]);
    const [gallery, setGallery] = useState<ReactNode>();

    const uploads = getUploadingFilesMapByIds(tracked.ids);
    const picked = [...uploads.values()].map(({ file }) => file).filter(isPicked);
    const toUrl = useObjectUrls([...pendingFiles, ...picked]);
    // An upload that waits for a signal is in both lists, and would take up two of the places.
    const stored = documentList.filter(({ id }) => !uploads.has(id));
    const count = pendingFiles.length + stored.length + uploads.size;
    const waiting = [...uploads].map(([id, { file, url, isLoaded }]) => {
      const name = nameOf(file);
      const source = isPicked(file) ? toUrl(file) : typeof file === 'string' ? file : url;
      return { id, name, url: source, isImage: FileUtils.isImageByFilename(name), isLoaded };
    });

    async function add(files: File[]): Promise<void> {
      if (!files.length) return;
      setPendingFiles((pending) => [...new Set([...pending, ...files])]);
      try {
        tracked.track(await onAddFiles(files));
      } finally {
        setPendingFiles((pending) => pending.filter((file) => !files.includes(file)));
      }
    }

    function open({ name, url, isImage }: ShownFile): void {
      if (!isImage) return isOfficeFile(name) ? openOfficeFile(url) : undefined;
      const images = [
        ...stored.filter((document) => FileUtils.isImageByFilename(document.name)),
        ...pendingFiles.filter(FileUtils.fileIsImage).map((file) => ({ name: file.name, url: toUrl(file) })),
      ];
      // Not by the name: an iPhone calls every photo "image.jpg".
      const index = images.findIndex((image) => image.url === url);
      if (index >= 0) show(images, index);
    }

    function show(images: readonly GalleryImage[], index = 0): void {
      const close = () => setGallery(undefined);
      // A lazy component that cannot be loaded would take the whole form off the screen.
      loadScreen(
        () => import('./ImageGalleryViewer'),
        ({ ImageGalleryViewer }) =>
          setGallery(<ImageGalleryViewer images={images} imageIndex={index} onClose={close} />),
        () => {},
      );
    }

    function removeUpload(id: string): void {
      onRemoveDocument?.(id);
      tracked.forget(id);
    }

    return (
      <Box sx={{ display: 'grid', gridTemplateColumns: `repeat(${isMobileScreen ? 2 : 3}, minmax(0, 1fr))`, gap: 2 }}>
        {stored.map(({ id, name, url, size }) => (
          <FileThumbnail
            key={id}
            fileName={name}
            url={url}
            size={size}
            disabled={disabled}
            isMobile={isMobileScreen}
            onClick={open}
            onClickRemove={onRemoveDocument && (() => onRemoveDocument(id))}
          />
        ))}
        {waiting.map(({ id, name, url, isImage, isLoaded }) => (
          <FileLoader
            key={id}
            fileName={name}
            url={url}
            isImage={isImage}
            isLoaded={isLoaded}
            // Opens without the other pictures: its address ends with the upload, and the gallery would turn black.
            onClick={isImage && url ? () => show([{ name, url }]) : undefined}
            // The button covers the middle of the picture, where people tap to look at it.
            onClickRemove={() => void confirmDelete(() => removeUpload(id))}
          />
        ))}
        {pendingFiles.map((file) => (
          <FileThumbnail
            key={toUrl(file)}
            fileName={file.name}
            url={toUrl(file)}
            size={file.size}
            isMobile={isMobileScreen}
            onClick={(shown) => shown.isImage && open(shown)}
            onClickRemove={onRemoveFile && (() => onRemoveFile(file))}
          />
        ))}
        {canAddFile && count < maxFiles && (
          <Box sx={{ gridColumn: count ? undefined : '1 / -1' }}>
            <AddFileDropZone
              disabled={disabled}
              onAddFiles={add}
              maxFilesAmount={maxFiles}
              addedFilesAmount={count}
              fileMaxSize={fileMaxSize}
            />
          </Box>
        )}
        {gallery}
      </Box>
    );
  },
);
