import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import type { SyntheticEvent } from 'react';
import { makeLogger } from '~/kernel/base/makeLogger';
import { Helper } from '~/kernel/Helper';
import { withTranslate, type WithTranslate } from '~/i18n/withTranslate';
import { Loader } from '~/components/icons/Loader';
import { EmptyText } from '~/components/lists/EmptyText';
import type { AnalyticsScreenViewModel } from './AnalyticsScreenViewModel';
import { ChartSelectorDrawer } from './ChartSelectorDrawer';
import { IFRAME_STYLES } from './IFRAME_STYLES';
import { words } from './words';

interface Props extends WithTranslate {
  viewModel: AnalyticsScreenViewModel;
}

/** All that charts need. A page in the frame must not put another one in the app's place. */
const SANDBOX =
  'allow-scripts allow-same-origin allow-forms allow-modals allow-popups allow-popups-to-escape-sandbox allow-downloads';

const logger = makeLogger('analytics-screen');

/** The document of a chart server on another origin cannot be reached. Its navigation then stays visible. */
function hideNavigation({ currentTarget }: SyntheticEvent<HTMLIFrameElement>): void {
  try {
    const { head } = currentTarget.contentWindow!.document;
    head.append(Object.assign(head.ownerDocument.createElement('style'), { textContent: IFRAME_STYLES }));
  } catch (failure) {
    logger.log('Error: ', (failure as Error).message);
  }
}

export const AnalyticsScreen = withTranslate(
  observer(({ viewModel, translate }: Props) => {
    const { chartUrl, reloads, errorMessage, isLoading } = viewModel;
    const isFrame = Boolean(chartUrl) && !Helper.isNative;
    return (
      <Box sx={{ display: 'flex', height: '100%' }}>
        <Box sx={{ flex: 1, minWidth: 0 }}>
          {isFrame && (
            <Box
              component="iframe"
              key={reloads}
              src={chartUrl}
              title={translate('project.analytics.t')}
              sandbox={SANDBOX}
              onLoad={hideNavigation}
              sx={{ display: 'block', width: '100%', height: '100%', border: 0 }}
            />
          )}
          {!isFrame && isLoading && <Loader />}
          {!isFrame && !isLoading && <EmptyText title={errorMessage || words.text('project.analytics.selectChart')} />}
        </Box>
        <ChartSelectorDrawer
          groups={viewModel.groupsToShow}
          currentId={viewModel.currentDashboard?.id}
          isOpen={viewModel.isSelectorOpen}
          closeDrawer={() => viewModel.onChangeSelectorState()}
          searchValue={viewModel.searchValue}
          onSearchChange={(text) => viewModel.onSearchChange(text)}
          clearSearchValue={() => viewModel.clearSearchValue()}
          onSelectDashboard={(dashboard) => viewModel.onSelectDashboard(dashboard)}
        />
      </Box>
    );
  }),
);
