import Box from '@mui/material/Box';
import { useEffect, useState } from 'react';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { Document } from '~/entities/document/Document';
import { FileThumbnail } from '~/components/files/FileThumbnail';
import { getScreenType } from '~/components/root/getScreenType';
import { FILE_HEIGHT, FILE_WIDTH } from './postSizes';

interface Props {
  /** The document; missing in a post that names none. */
  id?: string;
  getDocument: (id: string) => Promise<Document | undefined>;
}

/** Keeps its room while the document is being read, so that the posts above stand still. */
export function PostFile({ id, getDocument }: Props) {
  const [document, setDocument] = useState<Document>();
  useEffect(() => {
    if (!id) return undefined;
    let isShown = true;
    getDocument(id).then(
      (found) => isShown && setDocument(found),
      (failure: unknown) => logFailure('the document of a post could not be read', failure),
    );
    return () => void (isShown = false);
  }, [id, getDocument]);
  return (
    <Box sx={{ width: FILE_WIDTH, maxWidth: '100%', height: FILE_HEIGHT }}>
      {document && (
        <FileThumbnail
          disabled
          fileName={document.name ?? ''}
          url={StorageHelper.toStorageUrl(document.url ?? '')}
          size={document.size}
          isMobile={getScreenType().isMobileScreen}
        />
      )}
    </Box>
  );
}
