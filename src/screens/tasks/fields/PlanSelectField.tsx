import { observer } from 'mobx-react-lite';
import { DrawingIcon, ErrorIcon, ProjectIcon } from '~/components/icons/icons';
import { DrawingTreeItem } from '~/components/lists/DrawingTreeItem';
import { FolderListItem } from '~/components/lists/FolderListItem';
import { TwoActionsListItem } from '~/components/lists/TwoActionsListItem';
import type { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PlanLazyTreeSelectionPresenter, type PlanRow } from './PlanLazyTreeSelectionPresenter';
import { TreeSelectField } from './TreeSelectField';
import { useFieldViewModel } from './useFieldViewModel';
import { words } from './words';

interface Props {
  plan: Plan | null;
  disabled?: boolean;
  /** Whether a click on the chosen plan opens it, also while the field itself is disabled. */
  canClickItem: boolean;
  onChange: (ids: string[]) => void;
  onDelete: () => void;
  onClickItem: (plan: Plan) => void;
}

const PLAN = <DrawingIcon color="action" />;
const BROKEN = <ErrorIcon color="error" />;
const PROJECT = <ProjectIcon color="action" />;
const FAILED: readonly (string | undefined)[] = [PlanStatus.ERROR, PlanStatus.TOO_MANY_SHEETS];

const getPlanIcon = ({ status }: PlanRow) => (FAILED.includes(status) ? BROKEN : PLAN);

/** The plan on which a task is pinned. */
export const PlanSelectField = observer(({ plan, disabled, canClickItem, onChange, onDelete, onClickItem }: Props) => {
  const viewModel = useFieldViewModel(onChange, (onApply) => new PlanLazyTreeSelectionPresenter({ onApply }));
  const tree = viewModel.selectionPresenter;
  return (
    <TreeSelectField
      viewModel={viewModel}
      items={plan ? [plan] : []}
      disabled={disabled}
      onDelete={onDelete}
      listWithAddButtonProps={{
        label: words.text('issueDialog.tab.main.plan'),
        buttonTitle: words.text('issueDialog.tab.main.selectPlan'),
        renderItem: ({ name }) => <DrawingTreeItem title={name} icon={PLAN} />,
        onClickItem,
        canClickItem,
      }}
      renderRow={(item) =>
        item.isFolder ? (
          <FolderListItem
            item={item}
            title={item.name}
            icon={item.type === ObjectType.PROJECT ? PROJECT : undefined}
            onClick={() => tree.onSelectFolder(item)}
          />
        ) : (
          <TwoActionsListItem
            item={item}
            title={item.name}
            description={item.description}
            icon={getPlanIcon(item)}
            onClick={() => tree.onSelectItem(item)}
          />
        )
      }
    />
  );
});
