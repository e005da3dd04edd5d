import { expect, test } from 'vitest';
import { Attachment } from '~/entities/attachment/Attachment';
import { Task } from '~/entities/task/Task';
import { insertTasks, sortAttachments } from './arrangeAttachments';
import { attachmentFilterPredicates } from './attachmentFilterPredicates';
import { type AttachmentItem, toAttachmentRow } from './AttachmentRow';

const makeFile = (fields: Partial<Attachment>) => Object.assign(new Attachment(), fields);

test.each([
  [{}, { originalName: 'any' }, true],
  [{ format: [] }, { originalName: 'any' }, true],
  [{ format: ['img'] }, { originalName: 'IMG_1.JPG' }, true],
  [{ format: ['img'] }, { originalName: 'plan.tif' }, false],
  [{ format: ['docs'] }, { originalName: 'Act.PDF' }, true],
  [{ format: ['docs'] }, { originalName: 'notapdf' }, false],
  [{ format: ['docs'] }, { originalName: 'a.pdf.txt' }, false],
  [{ format: ['img', 'docs'] }, { originalName: 'a.xls' }, true],
  [{ owner: 'u1' }, { owner: 'u2' }, false],
  [{ uploadDateBegin: 5, uploadDateEnd: 5 }, { uploadDate: 5 }, true],
  [{ uploadDateBegin: 6 }, { uploadDate: 5 }, false],
  [{ uploadDateEnd: 4 }, { uploadDate: 5 }, false],
  [{ uploadDateEnd: 4 }, {}, false],
  [{ owner: 'u1', format: ['docs'] }, { owner: 'u1', originalName: 'a.png' }, false],
])('the filters %o let %o pass: %s', (filters, file, passes) => {
  expect(attachmentFilterPredicates(makeFile(file), filters)).toBe(passes);
});

test('files stand below their tasks, the newest first, and uploads above all', () => {
  const of = (task: string, uploadDate: number) =>
    makeFile({ id: `${task}-${uploadDate}`, ancestry: `/p:PROJECT/${task}:TASK`, uploadDate });
  const upload = { type: 'upload', id: 'up' } as AttachmentItem;
  const items = [of('a', 10), of('lost', 1), of('b', 10), upload, of('a', 11)];
  sortAttachments(items);
  const tasks = ['a', 'b'].map((id) => [id, Object.assign(new Task(), { id })] as const);
  expect(insertTasks(items, new Map(tasks)).map(({ id }) => id)).toEqual([
    ...['up', 'lost-1', 'b', 'b-10', 'a', 'a-11', 'a-10'],
  ]);
});

test("a task's heading loses tags, and no other text in angle brackets", () => {
  const task = Object.assign(new Task(), { id: 't', title: 'Gap < 5 mm, <b>door</b> <правая> > 3 mm' });
  expect(toAttachmentRow(task).fileName).toBe('Gap < 5 mm,  door  <правая> > 3 mm');
});
