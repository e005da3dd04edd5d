import { whileShown } from '~/kernel/base/whileShown';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { FormInstanceTypesPresenter } from './FormInstanceTypesPresenter';
import { FormInstanceTypesScreen } from './FormInstanceTypesScreen';

export const drawFormInstanceTypes: DrawScreen = (place) => {
  const presenter = new FormInstanceTypesPresenter();
  renderRoot(place, <FormInstanceTypesScreen presenter={presenter} />);
  return whileShown(() => [presenter.formInstanceTypes.open()]);
};
