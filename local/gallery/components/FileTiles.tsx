/*
 * Feeds the uploader from two local stores, one for documents and one for uploads keyed by id,
 * with no server behind them. Picked files enter the second store under new ids, and removal looks
 * in both.
 */
import { useState } from 'react';
import { type DocumentItem, FileUploader } from '~/components/files/FileUploader';
import type { UploadEntry } from '~/components/files/UploadEntry';
import { t } from '../t';

/**
 * Swaps the last segment of the page's path for the photo's: on /app/gallery.html, 'crack' gives
 * /app/storage/photos/crack-1.png. A path that ends in a slash is kept whole.
 */
const photo = (name: string) => `${location.pathname.replace(/[^/]*$/, '')}storage/photos/${name}-1.png`;

/** The tiles of stored and picked files. An upload here never ends. */
export function FileTiles() {
  const [documents, setDocuments] = useState<readonly DocumentItem[]>([
    { id: 'wall', name: t('Стена.png', 'Wall.png'), url: photo('crack'), size: 3_400_000 },
    { id: 'slab', name: t('Плита.png', 'Slab.png'), url: photo('rebar'), size: 2_100_000 },
    { id: 'lost', name: t('Утеряно.png', 'Lost.png'), url: 'none.png' },
    { id: 'act', name: t('Акт освидетельствования.pdf', 'Inspection act.pdf'), url: photo('door'), size: 90_000 },
  ]);
  const [uploads, setUploads] = useState<ReadonlyMap<string, UploadEntry>>(
    new Map([['done', { file: t('Готово.docx', 'Done.docx'), isLoaded: true }]]),
  );
  return (
    <FileUploader
      documentList={documents}
      uploadingFilesIds={['done']}
      getUploadingFilesMapByIds={(ids) => new Map([...uploads].filter(([id]) => ids.includes(id)))}
      onAddFiles={(files) => {
        // The ids are made before the state update, so the entries stored and the ids returned to
        // the uploader are the same.
        const added = files.map((file) => [crypto.randomUUID(), { file, isLoaded: false }] as const);
        // Copied into a new map, since React would skip the render if the old one were changed in
        // place.
        setUploads((former) => new Map([...former, ...added]));
        return Promise.resolve(added.map(([id]) => id));
      }}
      onRemoveDocument={(id) => {
        // The id may belong to either store, so both are filtered; the one without it keeps its
        // entries.
        setDocuments((former) => former.filter((document) => document.id !== id));
        setUploads((former) => new Map([...former].filter(([other]) => other !== id)));
      }}
      fileMaxSize={5}
      canAddFile
    />
  );
}
