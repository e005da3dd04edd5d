import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import type { Release } from '~/kernel/base/Release';
import { EmptyText } from '~/components/lists/EmptyText';
import { renderRoot } from '~/components/root/renderRoot';
import { words } from '../page/words';

interface Props<Display> {
  presenter: Display;
  /** Draws the items. */
  View: ComponentType<{ presenter: Display }>;
}

const UnlessRemoved = observer(<Display extends { isRemoved: boolean }>({ presenter, View }: Props<Display>) =>
  presenter.isRemoved ? <EmptyText title={words.text('unavailable')} /> : <View presenter={presenter} />,
);

/**
 * Draws into an element that another React root may own. What was drawn disappears at once, but is unmounted later:
 * React cannot unmount one root while it works on another.
 */
export function renderWithin<Display extends { isRemoved: boolean }>(
  container: HTMLElement,
  View: ComponentType<{ presenter: Display }>,
  presenter: Display,
): Release {
  const place = document.createElement('div');
  place.style.display = 'contents';
  container.append(place);
  const unmount = renderRoot(place, <UnlessRemoved View={View} presenter={presenter} />);
  return () => {
    place.remove();
    queueMicrotask(unmount);
  };
}
