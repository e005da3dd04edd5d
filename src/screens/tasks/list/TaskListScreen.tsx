import { observer } from 'mobx-react-lite';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { RestoreModeControlPanel } from './RestoreModeControlPanel';
import type { TaskListViewModel } from './TaskListViewModel';
import { TaskListSection } from './TaskListSection';
import { words } from './words';

interface Props {
  viewModel: TaskListViewModel;
  rowTemplate?: string;
}

export const TaskListScreen = observer(({ viewModel, rowTemplate }: Props) => (
  <>
    {viewModel.isRestoreMode && <RestoreModeControlPanel viewModel={viewModel} />}
    {viewModel.mayHideTasks && <p className="task-filters-on">{words.text('filtersAreOn')}</p>}
    {!viewModel.selectionsToShow.length && <SkeletonRows />}
    {viewModel.selectionsToShow.map((section) => (
      <TaskListSection
        key={section.name}
        section={section}
        isRestoreMode={viewModel.isRestoreMode}
        rowTemplate={rowTemplate}
        onClick={viewModel.onSelectItem}
      />
    ))}
  </>
));
