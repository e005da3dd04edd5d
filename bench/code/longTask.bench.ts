/*
 * Compares the longest halt of the page while two tabs, comments and files, are opened in turn,
 * for a task with long lists and for one with twenty entries in each. The lists are built once and
 * each run takes their tail, so both sizes show the same kind of data.
 */
import { createElement, type ReactNode } from 'react';
import { renderRoot } from '~/components/root/renderRoot';
import { FileUploaderV2 } from '~/components/files/FileUploaderV2';
import { CommentScrollView } from '~/screens/tasks/comments/CommentScrollView';
import type { Bench } from '../Bench.ts';
import { longestHalt } from '../longestHalt.ts';

const COMMENTS = 2000;
const PHOTOS = 500;
const FEW = 20;

const owner = { id: 'u', name: 'Foreman', isSelected: false, avatar: '', organization: 'Builders', isArchived: false };
const actions = [{ kind: 'delete', run: () => {} }] as const;

/**
 * Sixteen comments share a day by index >> 4: 0 to 15 fall on Day 0, 16 starts Day 1.
 */
const comments = Array.from({ length: COMMENTS }, (_, index) => ({
  ...{ id: `${index}`, name: '', isSelected: false, isArchived: false, owner, actions },
  text: `Remark ${index}: the grout on the eastern wall is missing`,
  createdAt: index,
  createdDate: `Day ${index >> 4}`,
  createdTime: '10:00',
  itsMe: index % 3 === 0,
}));
const photos = Array.from({ length: PHOTOS }, (_, index) => ({ id: `${index}`, name: `${index}.jpg`, owner }));
const toActions = () => [{ title: 'Download', onClick: () => {} }];

const place = document.body.appendChild(document.createElement('div'));
place.style.cssText = 'display: flex; flex-direction: column; height: 800px; overflow: auto';

/**
 * The callback runs before its frame is painted; the timer after it gives the browser the chance
 * to paint.
 */
const painted = async () => {
  await new Promise(requestAnimationFrame);
  await new Promise((resolve) => setTimeout(resolve));
};

/** Opens one tab after the other. */
const openTabs = (commentCount: number, photoCount: number) =>
  longestHalt(async () => {
    // Counts must be above zero, since slice(-0) returns the whole list.
    const files = { items: photos.slice(-photoCount), toActions, fileMaxSize: 50, canAddFile: true };
    const tabs: ReactNode[] = [
      createElement(CommentScrollView, { comments: comments.slice(-commentCount) }),
      createElement(FileUploaderV2, { ...files, onAddFiles: () => Promise.resolve() }),
    ];
    for (const tab of tabs) {
      const unmount = renderRoot(place, tab);
      // A button is the sign that the tab has drawn its content; without one this would wait
      // forever. The unmount below keeps the former tab's button from passing for the next one's.
      while (!place.querySelector('button')) await painted();
      await painted();
      unmount();
    }
  });

export const longTask: Bench = {
  name: `the longest halt at a task of ${COMMENTS} comments, ${PHOTOS} photos`,
  unit: 'ms',
  maxRatio: 3,
  run: () => openTabs(COMMENTS, PHOTOS),
  baseline: { name: `at one with ${FEW} of each`, run: () => openTabs(FEW, FEW) },
};
