import { observable, runInAction } from 'mobx';
import { expect, onTestFinished, test } from 'vitest';
import { renderRoot } from '~/components/root/renderRoot';
import type { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';
import { ViewItemsList } from './ViewItemsList';

interface Row {
  id: string;
  title?: { value: string };
}

const Title = ({ title }: Row) => title!.value;

test('an item that cannot be drawn leaves its place empty until its next data come', async () => {
  const place = document.body.appendChild(document.createElement('div'));
  const state = observable.object<{ renderItems: Row[] }>({ renderItems: [] }, undefined, { deep: false });
  const presenter = Object.assign(state, { isLoading: false, hasMore: () => false });
  const show = (...titles: (string | undefined)[]) =>
    runInAction(() => {
      state.renderItems = titles.map((value, id) => ({ id: `${id}`, title: value === undefined ? value : { value } }));
    });
  show('A', undefined);
  const unmount = renderRoot(
    place,
    <ViewItemsList
      presenter={presenter as unknown as ViewDisplayItemsPresenter<Row>}
      renderItem={(item) => <Title {...item} />}
    />,
  );
  onTestFinished(() => {
    unmount();
    place.remove();
  });
  for (const [titles, text] of [
    [['A', undefined], 'A'],
    [['A', 'B'], 'AB'],
    [[undefined, 'C'], 'C'],
    [[undefined, 'D'], 'D'],
    [['E', 'D'], 'ED'],
  ] as const) {
    show(...titles);
    await expect.poll(() => place.textContent).toBe(text);
  }
});
