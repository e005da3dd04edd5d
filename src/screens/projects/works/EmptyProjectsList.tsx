import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { Acl } from '~/access/Acl';
import { EmptyList } from '~/components/lists/EmptyList';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { ProjectListViewModel } from './ProjectListViewModel';
import { words } from './words';

/** The hint on adding a work is shown only to users who may add one. */
export const EmptyProjectsList = observer(({ viewModel }: { viewModel: ProjectListViewModel }) => {
  const isFiltered = Object.keys(viewModel.filters).length > 0;
  const canAdd = !isFiltered && !viewModel.isRestoreMode && Acl.hasAccessByEntity(PolicyType.project_create);
  return (
    <EmptyList
      className="works-empty"
      title={isFiltered ? words.text('empty.worksFiltered') : translate.getTranslate('empty.works')}
      message={canAdd && words.text('empty.worksHint')}
    />
  );
});
