import { observer } from 'mobx-react-lite';
import { TaskIcon } from '~/components/icons/icons';
import { DrawingTreeItem } from '~/components/lists/items/DrawingTreeItem';
import { EmptyList } from '~/components/lists/EmptyList';
import { FolderListItem } from '~/components/lists/items/FolderListItem';
import { TwoActionsListItem } from '~/components/lists/items/TwoActionsListItem';
import { NormativeLazyTreeSelectionPresenter } from './NormativeLazyTreeSelectionPresenter';
import { TreeSelectField } from '~/components/selection/TreeSelectField';
import { clampLines } from '~/components/theme/clampLines';
import { useFieldViewModel } from './useFieldViewModel';
import { words } from './words';

interface Props {
  /** The title of the chosen clause. */
  normative: string;
  disabled?: boolean;
  onChange: (ids: string[]) => void;
  onDelete: () => void;
}

const TEMPLATE = <TaskIcon color="action" />;

export const NormativeSelectField = observer(({ normative, disabled, onChange, onDelete }: Props) => {
  const viewModel = useFieldViewModel(onChange, (onApply) => new NormativeLazyTreeSelectionPresenter({ onApply }));
  const tree = viewModel.selectionPresenter;
  return (
    <TreeSelectField
      viewModel={viewModel}
      items={normative ? [{ id: 'normative', name: normative }] : []}
      disabled={disabled}
      onDelete={onDelete}
      listWithAddButtonProps={{
        label: words.text('issueDialog.tab.main.normative'),
        buttonTitle: words.text('issueDialog.tab.main.selectNormative'),
        renderItem: ({ name }) => <DrawingTreeItem title={name} icon={TEMPLATE} />,
      }}
      emptyList={<EmptyList title={words.text('empty.normative')} />}
      renderRow={(item) =>
        item.isFolder ? (
          <FolderListItem item={item} title={item.name} onClick={() => tree.onSelectFolder(item)} />
        ) : (
          <TwoActionsListItem
            item={item}
            title={item.name}
            description={item.description}
            icon={TEMPLATE}
            TypographyProps={{ sx: clampLines(4) }}
            onClick={() => tree.onSelectItem(item)}
            sx={{ alignItems: 'flex-start', p: 2 }}
          />
        )
      }
    />
  );
});
