import { whileShown } from '~/kernel/base/whileShown';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { ChecklistTypesPresenter } from './ChecklistTypesPresenter';
import { ChecklistTypesScreen } from './ChecklistTypesScreen';

export const drawChecklistTypes: DrawScreen = (place) => {
  const presenter = new ChecklistTypesPresenter();
  renderRoot(place, <ChecklistTypesScreen presenter={presenter} />);
  return whileShown(() => [presenter.checklistTypes.open()]);
};
