import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { mergeIds } from '~/kernel/values/mergeIds';
import { useOnline } from '~/server/session/useOnline';
import { DirectoryIcon } from '~/components/icons/icons';
import { TreeSelectionItem } from '~/components/lists/items/TreeSelectionItem';
import { TreeSelectField } from '~/components/selection/TreeSelectField';
import { SelectDialogViewModel } from '~/components/view-models/SelectDialogViewModel';
import type { FormFieldProps } from '../FormFieldProps';
import { toSortItems } from '../toSortItems';
import { words } from '../words';
import {
  type DictionaryRow,
  type DictionarySelectionParams,
  DictionarySelectionPresenter,
  type ValueId,
} from './DictionarySelectionPresenter';

interface Options extends Pick<DictionarySelectionParams, 'getSelectedValues'> {
  /** The text of a value's row, with the names of its fields: "${code} ${name}". */
  template?: string;
}

interface Settings {
  dictionaryName: string;
  description?: string;
  multiple?: boolean;
  isTree?: boolean;
  sort?: Parameters<typeof toSortItems>[0];
}

const NOTHING: readonly never[] = [];
const NAME = '${name}';
const ICON = <DirectoryIcon color="action" />;

const fillTemplate = (row: DictionaryRow, template = NAME): string =>
  template.replace(/\$\{(\w+)\}/g, (_, field: string) => String(Object(row)[field] ?? '')).trim();

/** One or several values of a dictionary, stored by their ids. */
export const SelectDictionaryField = observer((props: FormFieldProps<readonly ValueId[], Options>) => {
  const { schema, formData: ids = NOTHING, idSchema, options, onChange, onBlur } = props;
  const { dictionaryName, description, multiple = false, isTree, sort } = schema as typeof schema & Settings;
  const isOnline = useOnline();
  const openedWith = useRef<readonly string[]>(NOTHING);
  // A colleague may have chosen values while the dialog was open.
  const apply = useEffectEvent((chosen: readonly string[]) =>
    write(multiple ? mergeIds(openedWith.current, textIds, chosen) : chosen),
  );
  const [viewModel] = useState(
    () =>
      new SelectDialogViewModel(
        new DictionarySelectionPresenter({
          dictionaryType: dictionaryName,
          defaultTitle: description ?? words.text('selectDictionary.placeholder'),
          isTree,
          isMultiSelect: multiple,
          sortList: toSortItems(sort),
          getSelectedValues: options!.getSelectedValues,
          onApply: (chosen) => apply(chosen),
        }),
      ),
  );
  const values = viewModel.selectionPresenter;
  const textIds = ids.map(String);

  const readRows = useEffectEvent(() => values.requestSelectedItems(ids));
  // The list is another one after each change of the form.
  const content = textIds.join();
  useEffect(() => void readRows(), [content, isOnline]);

  function open(): void {
    openedWith.current = textIds;
    values.setSelectedIds(textIds);
  }

  function write(chosen: readonly string[]): void {
    onChange(values.toValueIds(chosen, ids));
    close();
  }

  function close(): void {
    if (viewModel.isOpen) viewModel.close();
    onBlur(idSchema.$id);
  }

  return (
    <TreeSelectField
      viewModel={viewModel}
      items={values.getRows(ids)}
      disabled={props.disabled}
      onClickField={open}
      onClose={close}
      onDelete={(id) => write(textIds.filter((other) => other !== id))}
      listWithAddButtonProps={{
        label: schema.title,
        required: props.required,
        error: Boolean(props.rawErrors?.length),
        helperText: props.helperText,
        renderItem: (row) => <Typography>{fillTemplate(row, options?.template)}</Typography>,
      }}
      renderRow={(row) => (
        <TreeSelectionItem
          // A search finds the first floor of each building, and only the template may tell whose it is.
          item={
            row.isFolder && !values.searchValue
              ? row
              : { ...row, name: fillTemplate(row, options?.template) || row.name }
          }
          isMultiSelect={multiple}
          itemIcon={ICON}
          onClickFolder={() => values.onSelectFolder(row)}
          onClickItem={() => values.onSelectItem(row)}
        />
      )}
    />
  );
});
