import { drawOnce } from '../drawOnce';
import { ShortTaskDialog } from './ShortTaskDialog';
import { ShortTaskDialogPresenter } from './ShortTaskDialogPresenter';

const presenter = new ShortTaskDialogPresenter();
const draw = drawOnce(<ShortTaskDialog presenter={presenter} />, () => presenter.close());

export function drawShortTaskDialog(): ShortTaskDialogPresenter {
  draw();
  return presenter;
}
