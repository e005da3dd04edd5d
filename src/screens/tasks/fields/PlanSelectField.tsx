import { observer } from 'mobx-react-lite';
import { DrawingIcon, ProjectIcon } from '~/components/icons/icons';
import { DrawingTreeItem } from '~/components/lists/items/DrawingTreeItem';
import { FolderListItem } from '~/components/lists/items/FolderListItem';
import { TwoActionsListItem } from '~/components/lists/items/TwoActionsListItem';
import type { Plan } from '~/entities/plan/Plan';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PlanIcon } from './PlanIcon';
import { PlanLazyTreeSelectionPresenter } from './PlanLazyTreeSelectionPresenter';
import { TreeSelectField } from '~/components/selection/TreeSelectField';
import { useFieldViewModel } from './useFieldViewModel';
import { words } from './words';

interface Props {
  plan: Plan | null;
  /** The project of the task. */
  projectId: string;
  disabled?: boolean;
  /** Whether a click on the chosen plan opens it, also while the field itself is disabled. */
  canClickItem: boolean;
  onChange: (ids: string[]) => void;
  onDelete: () => void;
  onClickItem: (plan: Plan) => void;
}

const PLAN = <DrawingIcon color="action" />;
const PROJECT = <ProjectIcon color="action" />;

/** The plan on which a task is pinned. */
export const PlanSelectField = observer((props: Props) => {
  const { plan, projectId, disabled, canClickItem, onChange, onDelete, onClickItem } = props;
  const viewModel = useFieldViewModel(onChange, (onApply) => new PlanLazyTreeSelectionPresenter({ onApply }));
  const tree = viewModel.selectionPresenter;
  return (
    <TreeSelectField
      viewModel={viewModel}
      items={plan ? [plan] : []}
      disabled={disabled}
      onClickField={() => void (tree.projectId = projectId)}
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
            icon={<PlanIcon plan={item} />}
            onClick={() => tree.onSelectItem(item)}
          />
        )
      }
    />
  );
});
