import CircularProgress from '@mui/material/CircularProgress';
import Fade from '@mui/material/Fade';
import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { DropRightIcon } from '~/components/icons/icons';
import { EmptyText } from '~/components/lists/EmptyText';
import { ListWithDividers } from '~/components/lists/ListWithDividers';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { TwoActionsListItem } from '~/components/lists/items/TwoActionsListItem';
import type { KindItem, ReportTypeSelectionPresenter, TemplateItem } from './ReportTypeSelectionPresenter';
import { words } from './words';

interface Props {
  selection: ReportTypeSelectionPresenter;
  /** The template that the user has tapped, until its form is shown. */
  chosenTemplate: TemplateItem | null;
  onSelectReportTemplate: (template: TemplateItem) => void;
}

/** Most forms are there sooner. */
const SPINNER_DELAY = '300ms';

const ReportTypeFolderItem = ({ kind, onClick }: { kind: KindItem; onClick: (kind: KindItem) => void }) => (
  <TwoActionsListItem item={kind} title={kind.name} secondIcon={<DropRightIcon />} onClick={onClick} />
);

const ReportTemplateItem = ({
  template,
  isChosen,
  onClick,
}: {
  template: TemplateItem;
  isChosen: boolean;
  onClick: (template: TemplateItem) => void;
}) => (
  <TwoActionsListItem
    item={template}
    title={template.name}
    secondIcon={
      <Fade in={isChosen} unmountOnExit style={{ transitionDelay: isChosen ? SPINNER_DELAY : '0ms' }}>
        <CircularProgress size={24} aria-label={translate.getTranslate('loading.title')} />
      </Fade>
    }
    onClick={onClick}
  />
);

/** The kinds of document, or the templates of the chosen kind. */
export const ReportTypeList = observer(({ selection, chosenTemplate, onSelectReportTemplate }: Props) => {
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
          <ReportTemplateItem template={item} isChosen={item === chosenTemplate} onClick={onSelectReportTemplate} />
        )
      }
    />
  );
});
