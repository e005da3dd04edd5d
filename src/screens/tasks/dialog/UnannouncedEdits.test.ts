import { expect, test } from 'vitest';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Task } from '~/entities/task/Task';
import { UnannouncedEdits } from './UnannouncedEdits';

type Step = 'answered' | 'refused' | { event: string };

/**
 * The user has changed "old" to each of these titles. The steps of the server follow; `answered` is for the next edit.
 */
test.each<[string, string[], Step[], string]>([
  ['shows at once', ['mine'], [], 'mine'],
  ['stays after the answer, until its event', ['mine'], ['answered'], 'mine'],
  ['goes with its event', ['mine'], ['answered', { event: 'mine' }], 'stored'],
  ['goes with an event that overtakes the answer', ['mine'], [{ event: 'mine' }, 'answered'], 'stored'],
  ['goes when it is refused', ['mine'], ['refused'], 'stored'],
  ['hides what a colleague wrote before it', ['mine'], [{ event: 'theirs' }, 'answered'], 'mine'],
  ['yields to what a colleague writes after it', ['mine'], ['answered', { event: 'theirs' }], 'stored'],
  ['is not undone by the event of an earlier edit', ['one', 'two'], ['answered', 'answered', { event: 'one' }], 'two'],
  ['outlives the refusal of an earlier edit', ['one', 'two'], ['refused'], 'two'],
])('an edit %s', (_, titles, steps, shown) => {
  const edits = new UnannouncedEdits();
  const writes = titles.map((title) => edits.add({ title }));
  const stored = EntityMapper.toDomainEntity(Task, { id: 'a', title: 'stored', location: 'hall' });
  for (const step of steps) {
    if (step === 'answered') writes.shift()!.accept(stored);
    else if (step === 'refused') writes.shift()!.refuse();
    else edits.announce({ title: step.event });
  }
  expect(edits.applyTo(stored)).toMatchObject({ title: shown, location: 'hall' });
});

test('a list that was merged with a colleague’s shows his entries, too, although their event came before the answer', () => {
  const edits = new UnannouncedEdits();
  const edit = edits.add({ categoryIds: ['mine'] });
  const stored = EntityMapper.toDomainEntity(Task, { id: 'a', categoryIds: ['mine', 'theirs'] });
  edits.announce({ categoryIds: ['mine', 'theirs'] });
  edit.accept(stored);
  expect(edits.applyTo(stored).categoryIds).toEqual(['mine', 'theirs']);
});
