import { expect, test } from 'vitest';
import { connect } from '../../http/connect.ts';
import { serveForTests } from '../../serveForTests.ts';

const server = await serveForTests();

test("a booked time stands in the calendars of the request's reviewers, whoever they become", async () => {
  const foreman = await connect(`${server.url}/s/inspections`, 'petrov');
  const read = async (path: string) => (await foreman.send('GET', `/platform${path}`)).body as { id: string }[];
  const [eventId, id] = ['e'.repeat(24), 'f'.repeat(24)];
  await foreman.send('POST', '/platform/calendar-events', {
    id: eventId,
    startTime: 5,
    endTime: 6,
    reviewers: ['ann'],
  });
  await foreman.send('POST', '/platform/inspection-schedule-requests', {
    id,
    calendarEventId: eventId,
    reviewers: ['ann'],
  });
  expect(await read('/inspection-schedule-requests/search?assignedTo.in=ann')).toMatchObject([{ numberplate: '31' }]);

  const patch = [{ op: 'add', path: '/reviewers', value: ['ben', 'eve'] }];
  await foreman.send('PATCH', '/platform/inspection-schedule-requests', { ids: [id], patch });
  expect(await read('/calendar-events/search?assignedTo.in=eve,zoe&startTime.gte=5')).toEqual([
    expect.objectContaining({ id: eventId, startTime: 5, endTime: 6, assignedTo: ['ben', 'eve'] }),
  ]);
  expect(await read('/calendar-events/search?assignedTo.in=ann')).toEqual([]);
});
