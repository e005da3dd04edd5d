import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { ViewEmptyList } from '../display/ViewEmptyList';
import type { DocumentViewPresenter } from './DocumentViewPresenter';
import { DocumentViewer } from './DocumentViewer';

export const DocumentView = observer(({ presenter: { document, view } }: { presenter: DocumentViewPresenter }) => (
  <Box sx={{ position: 'absolute', inset: 0, overflow: 'hidden' }}>
    {document ? (
      <DocumentViewer src={typeof document.src === 'string' ? document.src : ''} />
    ) : (
      <ViewEmptyList settings={view?.settings} isNothingSelected={false} />
    )}
  </Box>
));
