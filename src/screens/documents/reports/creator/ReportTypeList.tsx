import { observer } from 'mobx-react-lite';
import { DropRightIcon } from '~/components/icons/icons';
import { EmptyText } from '~/components/lists/EmptyText';
import { ListWithDividers } from '~/components/lists/ListWithDividers';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { TwoActionsListItem } from '~/components/lists/TwoActionsListItem';
import type { KindItem, ReportTypeSelectionPresenter, TemplateItem } from './ReportTypeSelectionPresenter';
import { words } from './words';

interface Props {
  selection: ReportTypeSelectionPresenter;
  onSelectReportTemplate: (template: TemplateItem) => void;
}

const ReportTypeFolderItem = ({ kind, onClick }: { kind: KindItem; onClick: (kind: KindItem) => void }) => (
  <TwoActionsListItem item={kind} title={kind.name} secondIcon={<DropRightIcon />} onClick={onClick} />
);

const ReportTemplateItem = ({
  template,
  onClick,
}: {
  template: TemplateItem;
  onClick: (template: TemplateItem) => void;
}) => <TwoActionsListItem item={template} title={template.name} onClick={onClick} />;

/** The kinds of document, or the templates of the chosen kind. */
export const ReportTypeList = observer(({ selection, onSelectReportTemplate }: Props) => {
  const { items, isLoading, hasFailed, currentReportType } = selection;
  if (isLoading) return <SkeletonRows />;
  if (hasFailed && currentReportType) {
    return <LoadFailure onRetry={() => selection.setReportType({ reportKind: currentReportType })} />;
  }
  return (
    <ListWithDividers
      items={items}
      emptyList={<EmptyText title={words.text('documentPopup.noTemplates')} />}
      renderItem={(item) =>
        item.isFolder ? (
          <ReportTypeFolderItem kind={item} onClick={(kind) => void selection.setReportType(kind)} />
        ) : (
          <ReportTemplateItem template={item} onClick={onSelectReportTemplate} />
        )
      }
    />
  );
});
