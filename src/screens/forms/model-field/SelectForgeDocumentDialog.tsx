import Divider from '@mui/material/Divider';
import List from '@mui/material/List';
import ListItemButton from '@mui/material/ListItemButton';
import ListItemIcon from '@mui/material/ListItemIcon';
import ListItemText from '@mui/material/ListItemText';
import Typography from '@mui/material/Typography';
import { Fragment, useState } from 'react';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { useTexts } from '~/i18n/useTexts';
import { DefaultDialog } from '~/components/dialogs/DefaultDialog';
import type { ScreenFlags } from '~/components/dialogs/parts/ScreenFlags';
import { BimIcon } from '~/components/icons/icons';
import { EmptyText } from '~/components/lists/EmptyText';
import { SearchInput } from '~/components/lists/search/SearchInput';
import { words } from '../custom-form/words';
import type { ForgeModel } from './ForgeViewerPresenter';

interface Choice {
  documents: readonly ForgeModel[];
  onChange: (document: ForgeModel) => void;
}

interface Props extends Choice, Pick<ScreenFlags, 'isMobileScreen' | 'isTabletScreen'> {
  isOpen: boolean;
  onClose: () => void;
}

/** Mounted with each opening, so that the search begins empty. */
function Models({ documents, onChange }: Choice) {
  const t = useTexts();
  const [keyword, setKeyword] = useState('');
  const found = documents.filter((document) => ObjectSearch.searchInObjectFieldsData(document, ['filename'], keyword));
  return (
    <>
      <SearchInput
        autoFocus
        startIcon
        placeholder={t('common:common.search')}
        keyword={keyword}
        onChange={setKeyword}
      />
      <Divider />
      {found.length ? (
        <List>
          {found.map((document, index) => (
            <Fragment key={document.id}>
              {index > 0 && <Divider component="li" />}
              <li>
                <ListItemButton disableGutters sx={{ px: 1 }} onClick={() => onChange(document)}>
                  <ListItemIcon sx={{ minWidth: 40 }}>
                    <BimIcon />
                  </ListItemIcon>
                  <ListItemText primary={document.filename} sx={{ overflowWrap: 'anywhere' }} />
                </ListItemButton>
              </li>
            </Fragment>
          ))}
        </List>
      ) : (
        <EmptyText title={t(documents.length ? 'common:common.nothingFound' : 'common:common.noOptions')} />
      )}
    </>
  );
}

export const SelectForgeDocumentDialog = ({ isOpen, documents, onClose, onChange, ...screen }: Props) => (
  <DefaultDialog
    {...screen}
    isOpen={isOpen}
    fullWidth
    fullScreen={screen.isMobileScreen || screen.isTabletScreen}
    withCloseIcon
    onClose={onClose}
    dialogTitleChildren={
      <Typography variant="h6" component="h2" noWrap sx={{ flex: 1, textAlign: screen.isMobileScreen ? 'center' : '' }}>
        {words.text('selectModel')}
      </Typography>
    }
    dialogContentChildren={<Models documents={documents} onChange={onChange} />}
  />
);
