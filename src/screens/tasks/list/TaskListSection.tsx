import Button from '@mui/material/Button';
import { observer } from 'mobx-react-lite';
import { memo, useDeferredValue, useState } from 'react';
import { translate } from '~/i18n/translate';
import { Loader } from '~/components/icons/Loader';
import { EmptyList } from '~/components/lists/EmptyList';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { type TaskCardHandlers, TaskListCard } from './TaskListCard';
import type { TaskGroup, TaskSelectionPresenter } from './TaskSelectionPresenter';
import { TemplateTaskRow } from './TemplateTaskRow';
import { words } from './words';

interface Props {
  section: TaskSelectionPresenter;
  isRestoreMode: boolean;
  /** Replaces the cards. */
  rowTemplate?: string;
  onClick: TaskCardHandlers['onClick'];
}

type ListProps = { groups: readonly TaskGroup[] } & Pick<Props, 'isRestoreMode' | 'rowTemplate'> & TaskCardHandlers;

function ShowMoreContainer({ onShowMore }: { onShowMore: () => Promise<void> }) {
  const [isLoading, setIsLoading] = useState(false);
  const showMore = async () => {
    setIsLoading(true);
    await onShowMore();
    setIsLoading(false);
  };
  return (
    <div className="task-more">
      {isLoading ? (
        <Loader isVisible />
      ) : (
        <Button color="info" onClick={() => void showMore()}>
          {translate.getTranslate('loading.loadMore')}
        </Button>
      )}
    </div>
  );
}

const SectionedTaskList = memo(({ groups, rowTemplate, ...card }: ListProps) =>
  groups.map(({ id, sectionTitle, elements }, index) => (
    // With the important tasks first, a project comes twice, or more often if its tasks have changed between the reads
    // of two pages.
    <section key={`${id} ${groups.slice(0, index).filter((group) => group.id === id).length}`}>
      {sectionTitle && <h3 className="task-project">{sectionTitle}</h3>}
      <div role="list">
        {elements.map((task) =>
          rowTemplate ? (
            <TemplateTaskRow key={task.id} task={task} template={rowTemplate} {...card} />
          ) : (
            <TaskListCard key={task.id} task={task} {...card} />
          ),
        )}
      </div>
    </section>
  )),
);

/**
 * Lets React redraw a long list in slices, so that a colleague's changes never hold up scrolling or typing. The first
 * rows, an emptied list and the ticks of the restore mode show at once.
 */
function useUnhurried(groups: readonly TaskGroup[], isRestoreMode: boolean): readonly TaskGroup[] {
  const deferred = useDeferredValue(groups);
  return isRestoreMode || !groups.length || !deferred.length ? groups : deferred;
}

/** The tasks of one state. */
export const TaskListSection = observer(({ section, isRestoreMode, rowTemplate, onClick }: Props) => {
  const { name, sectionElements, isLoading, hasFailed, showMoreButton } = section;
  const groups = useUnhurried(sectionElements, isRestoreMode);
  if (!groups.length) {
    if (isLoading) return <SkeletonRows />;
    if (hasFailed) return <LoadFailure onRetry={section.restart} />;
    const title = words.text('empty.remarks.title', words.text(`empty.remarks.${name}`));
    return <EmptyList className="task-section-empty" message={title} />;
  }
  return (
    <div className="task-section" data-state={name} aria-busy={isLoading}>
      <SectionedTaskList
        groups={groups}
        isRestoreMode={isRestoreMode}
        rowTemplate={rowTemplate}
        onClick={onClick}
        onSelectCheckbox={section.onSelectCheckBox}
        onAction={section.onAction}
      />
      {showMoreButton && !isLoading && <ShowMoreContainer onShowMore={section.onShowMore} />}
    </div>
  );
});
