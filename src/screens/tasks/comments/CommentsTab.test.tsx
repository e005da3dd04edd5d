import { runInAction } from 'mobx';
import { createRoot } from 'react-dom/client';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ScreenProviders } from '~/components/root/ScreenProviders';
import { Comment } from '~/entities/comment/Comment';
import { CommentsTab } from './CommentsTab';
import { TaskCommentFlatSelectionPresenter } from './TaskCommentFlatSelectionPresenter';

test('a failed load is told in an empty list, but takes no room from comments that somebody reads', () => {
  speakInTests('en');
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  const presenter = new TaskCommentFlatSelectionPresenter();
  const draw = () =>
    flushSync(() =>
      root.render(
        <ScreenProviders>
          <CommentsTab presenter={presenter} />
        </ScreenProviders>,
      ),
    );
  runInAction(() => (presenter.hasFailed = true));
  draw();
  expect(place.textContent).toContain('Loading error');
  flushSync(() => presenter.setItems([EntityMapper.toDomainEntity(Comment, { id: 'c', text: 'Dry' })]));
  expect(place.textContent).toContain('Dry');
  expect(place.textContent).not.toContain('Loading error');
});
