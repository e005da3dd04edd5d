import { observer } from 'mobx-react-lite';
import { NavigationMenuButton } from '~/components/command-menu/NavigationMenuButton';
import { EmptyText } from '~/components/lists/EmptyText';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { getScreenType } from '~/components/root/getScreenType';
import { OpeningBar } from '../instances/OpeningBar';
import { Checkboard } from './Checkboard';
import { CheckboardMobile } from './CheckboardMobile';
import type { CheckboardPresenter } from './CheckboardPresenter';
import { ScrollHint } from './ScrollHint';
import { words } from './words';

interface Props {
  presenter: CheckboardPresenter;
}

const Board = observer(({ presenter }: Props) => {
  if (presenter.loadingCheckboard) return null;
  if (!presenter.checkboardData.length) {
    if (presenter.hasFailed) return <LoadFailure onRetry={presenter.reload} />;
    return <EmptyText title={words.text('checkboard.noCells')} style={{ height: 120 }} />;
  }
  if (getScreenType().isMobileScreen) return <CheckboardMobile presenter={presenter} />;
  return (
    <>
      <Checkboard presenter={presenter} />
      <ScrollHint presenter={presenter} />
      <NavigationMenuButton />
    </>
  );
});

export const CheckboardScreen = observer(({ presenter }: Props) => (
  <>
    <OpeningBar presenter={{ isOpeningDialog: presenter.loadingCheckboard || presenter.checkboardCell.isOpening }} />
    <Board presenter={presenter} />
  </>
));
