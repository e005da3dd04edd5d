import ChevronRight from '@mui/icons-material/ChevronRight';
import ListItemButton from '@mui/material/ListItemButton';
import type { Form } from '~/entities/form/Form';
import { Navigation } from '~/page-framework/pages/Navigation';
import { TwoLines } from '~/components/lists/items/TwoLines';
import type { PagedList } from '~/components/lists/pagedList';
import type { PageId } from '~/vocabulary/PageId';
import { FormList } from './FormList';

interface Props {
  list: PagedList<Form>;
  /** Shows the filled copies of a form. */
  page: PageId;
  emptyText: string;
}

/** Forms to choose from. */
export const FormTypeList = ({ list, page, emptyText }: Props) => (
  <FormList
    list={list}
    emptyText={emptyText}
    renderItem={({ id, title }) => (
      <ListItemButton
        key={id}
        data-ui-test="formType"
        onClick={() => Navigation.switchPage(page, { 'form-id': id })}
        sx={{ gap: 1, minHeight: 56 }}
      >
        <TwoLines title={title || 'Схема без названия'} />
        <ChevronRight color="action" />
      </ListItemButton>
    )}
  />
);
