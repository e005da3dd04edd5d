import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { toPageAddress } from '~/kernel/device/files/toPageAddress';
import { translate } from '~/i18n/translate';
import { EmptyList } from '../lists/EmptyList';
import { InfinityList } from '../lists/InfinityList';
import { OutlinedCard } from '../lists/items/OutlinedCard';
import type { MenuAction } from '../menus/ActionMenuList';
import { FileItem } from './FileItem';
import { FileItemVariant } from './FileItemVariant';
import { FileUploadButton } from './FileUploadButton';
import type { UploadEntry } from './UploadEntry';
import { useUploadIds } from './useUploadIds';

export interface PanelItem {
  readonly id: string;
  readonly name: string;
  readonly url?: string;
  readonly createdDate?: string;
  readonly owner?: { readonly name: string };
  readonly disabled?: boolean;
  readonly isArchived?: boolean;
  readonly isError?: boolean;
}

type Ids = readonly string[];

interface Props<Item extends PanelItem> {
  items: readonly Item[];
  toActions?: (item: Item) => readonly MenuAction<Item>[];
  /** In megabytes. */
  fileMaxSize: number;
  /** No limit without it. */
  maxFilesAmount?: number;
  canAddFile: boolean;
  /** Returns the ids of the uploads that it has started. */
  onAddFiles: (files: File[]) => Promise<Ids | void>;
  onTakePhoto?: (callback: (ids: Ids) => void) => unknown;
  /** Uploads that were started elsewhere. */
  uploadingFilesIds?: Ids;
  getUploadingFilesMapByIds?: (ids: Ids) => ReadonlyMap<string, UploadEntry>;
  onImageClick?: (id: string) => unknown;
  /** Whether the uploads that were started here are shown by their ids. */
  withUploading?: boolean;
  itemVariant?: FileItemVariant;
  /** In place of "no files", while that is not certain. */
  emptyList?: ReactNode;
  className?: string;
}

// Not `1fr`: a long name would widen its column.
const LIST = { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)' };
const CARDS = { display: 'grid', gridTemplateColumns: 'repeat(2, minmax(0, 1fr))', gap: 2, p: 2 };

const nameOf = ({ file }: UploadEntry) => (typeof file === 'string' ? FileUtils.getFileName(file) : file.name);

const NoFiles = () => (
  <EmptyList
    title={translate.getTranslate('empty.attachments')}
    titleProps={{ variant: 'body2', color: 'textSecondary' }}
    style={{ height: 'auto' }}
  />
);

interface RowProps<Item extends PanelItem> extends Pick<Props<Item>, 'toActions' | 'onImageClick'> {
  item: Item;
  variant: FileItemVariant;
}

/** Drawn again only when its own file changes: each upload changes the list several times. */
const FileRow = observer(<Item extends PanelItem>({ item, variant, toActions, onImageClick }: RowProps<Item>) => (
  <FileItem
    variant={variant}
    item={item}
    fileName={item.name}
    url={toPageAddress(item.url)}
    isImage={FileUtils.isImageByFilename(item.name)}
    createdDate={item.createdDate}
    ownerName={item.owner?.name}
    disabled={item.disabled}
    isArchived={item.isArchived}
    isError={item.isError}
    actions={toActions?.(item)}
    onClick={onImageClick}
  />
));

/** A task's files, newest first, below those that are being uploaded and a button to add more. */
export const FileUploaderV2 = observer(
  <Item extends PanelItem>({
    items,
    toActions,
    fileMaxSize,
    maxFilesAmount,
    canAddFile,
    onAddFiles,
    onTakePhoto,
    uploadingFilesIds,
    getUploadingFilesMapByIds,
    onImageClick,
    withUploading = true,
    itemVariant = FileItemVariant.LIST_ITEM,
    emptyList,
    className,
  }: Props<Item>) => {
    const tracked = useUploadIds(uploadingFilesIds);
    const track = (ids: Ids | void) => {
      if (ids && withUploading) tracked.track(ids);
    };

    const uploads = getUploadingFilesMapByIds?.(tracked.ids) ?? new Map<string, UploadEntry>();
    const count = items.length + uploads.size;
    const canAdd = canAddFile && count < (maxFilesAmount ?? Infinity);
    const isCard = itemVariant === FileItemVariant.CARD;
    const rows = [
      ...Array.from(uploads, ([id, upload]) => ({ id, upload })),
      ...items
        .filter(({ id }) => !uploads.has(id))
        .toReversed()
        .map((item) => ({ id: item.id, item })),
    ];

    async function add(files: File[]): Promise<void> {
      if (files.length) track(await onAddFiles(files));
    }

    return (
      <OutlinedCard className={className} sx={{ p: 0, overflow: 'clip' }}>
        <FileUploadButton
          disabled={!canAdd}
          onAddFiles={add}
          onTakePhoto={onTakePhoto && (() => onTakePhoto(track))}
          addedFilesAmount={count}
          maxFilesAmount={maxFilesAmount}
          fileMaxSize={fileMaxSize}
          allowAllFormats
        />
        <Divider />
        {!count && <Box sx={{ py: 4 }}>{emptyList || <NoFiles />}</Box>}
        <InfinityList
          items={rows}
          element={Box}
          InfiniteScrollProps={{ sx: isCard ? CARDS : LIST }}
          renderItem={(row) =>
            'item' in row ? (
              <FileRow
                key={row.id}
                variant={itemVariant}
                item={row.item}
                toActions={toActions}
                onImageClick={onImageClick}
              />
            ) : (
              <FileItem
                key={row.id}
                variant={itemVariant}
                item={row}
                // On a phone it may wait for days, and the user has to see whether the photo is sharp.
                onClick={row.upload.url ? onImageClick : undefined}
                useLoader={!row.upload.isRefused}
                fileName={nameOf(row.upload)}
                url={toPageAddress(row.upload.url)}
                isImage={FileUtils.isImageByFilename(nameOf(row.upload))}
                isLoaded={row.upload.isLoaded}
                isRefused={row.upload.isRefused}
              />
            )
          }
        />
      </OutlinedCard>
    );
  },
);
