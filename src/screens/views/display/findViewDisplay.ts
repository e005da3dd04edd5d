import { useInject } from '~/kernel/injection/useInject';
import type { View } from '~/entities/view/View';
import { ViewType } from '~/entities/view/ViewType';
import type { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';

/** Makes the display of a view. The server may name one that this version of the app does not know. */
export const findViewDisplay = ({ class: type }: View): ViewDisplayItemsPresenter | undefined =>
  type && Object.hasOwn(ViewType, type) ? useInject<ViewDisplayItemsPresenter>(type) : undefined;
