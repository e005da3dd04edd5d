import { DiContainer } from '~/kernel/injection/DiContainer';
import { useInject } from '~/kernel/injection/useInject';
import type { View } from '~/entities/view/View';
import { ViewType } from '~/entities/view/ViewType';
import type { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';

/** Makes the display of a view. The server may name one that this version of the app does not have. */
export const findViewDisplay = ({ class: type }: View): ViewDisplayItemsPresenter | undefined =>
  type && Object.hasOwn(ViewType, type) && DiContainer.isBound(type)
    ? useInject<ViewDisplayItemsPresenter>(type)
    : undefined;
