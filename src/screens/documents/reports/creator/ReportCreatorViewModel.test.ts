import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Specification } from '~/data/core/specification/Specification';
import { ReportKind } from '~/entities/report/ReportKind';
import type { ReportTemplateChoice } from '~/entities/report/ReportTemplateChoice';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ReportEvents } from '~/vocabulary/events/entities/ReportEvents';
import type { ItemChanges } from '~/vocabulary/payloads';
import { ReportCreatorViewModel } from './ReportCreatorViewModel';
import type { TemplateItem } from './ReportTypeSelectionPresenter';

const TASK_DATE = new Date(2026, 2, 5);
const LOST = { code: 1000, message: 'Network Error' };

beforeAll(() => startDataSide.fill(() => Promise.resolve()));
afterEach(() => void vi.restoreAllMocks());

/** The server's reports, which a test may answer later. */
function openCreator(number: string, answers: Partial<Record<'getWhere' | 'getReportTypes', unknown>>) {
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(answers as never);
  const creator = new ReportCreatorViewModel();
  onTestFinished(() => creator.close());
  const onApply = vi.fn();
  const open = () =>
    creator.showDialog({
      reportTypes: [ReportKind.WORD, ReportKind.ACT],
      reportFormData: { name: '', number, date: TASK_DATE },
      onApply,
    });
  open();
  return { creator, onApply, open };
}

const toItem = (template: ReportTemplateChoice): TemplateItem => ({ ...template, id: '0', isFolder: false });

test.each([
  ['the last of its type counts on', { type: 'prescription' }, '9', 'PR-14', 'PR-15', 'reportType=prescription'],
  ['the last of a template without a type', { templateId: 't' }, '9', '№ 12-а', '№ 13-а', 'templateId=t'],
  ['none yet', { templateId: 't' }, '***', undefined, '***', 'templateId=t'],
  ['none yet, and a task without a code', { templateId: 't' }, '', '', '1', 'templateId=t'],
  ['no connection', { templateId: 't' }, '9', LOST, '', 'templateId=t'],
  ['no right to read others', { templateId: 't' }, '9', { status: 403, message: 'no' }, '9', 'templateId=t'],
])('the number offered: %s', async (_, template, own, last, expected, asked) => {
  vi.spyOn(console, 'error').mockReturnValue();
  const getWhere = vi.fn(async (_specification: Specification) => {
    if (last instanceof Object) throw last;
    return last === undefined ? [] : [{ number: last }];
  });
  const { creator } = openCreator(own, { getWhere });
  await creator.onSelectReportTemplate(toItem({ name: 'Act', ...template }));
  expect(creator.reportFormData).toEqual({ name: 'Act', number: expected, date: TASK_DATE });
  const { fieldName, value } = getWhere.mock.calls[0]![0].getParams()!;
  expect(`${fieldName}=${String(value)}`).toBe(asked);
});

test('the first document of a kind gets its number once the connection is back', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const getWhere = vi.fn(async () => []).mockRejectedValueOnce(LOST);
  const { creator } = openCreator('9', { getWhere });
  await creator.onSelectReportTemplate(toItem({ name: 'Act', templateId: 't' }));
  expect(creator.reportFormData.number).toBe('');
  Broadcast.trig(OnlineCheckEvents.online);
  await expect.poll(() => creator.reportFormData.number).toBe('9');
});

test('an organisation may number its documents by the task, and date them today', async () => {
  vi.spyOn(AppConfig, 'features', 'get').mockReturnValue({ reportNumberByTaskCode: true });
  const { creator } = openCreator('9', { getWhere: () => Promise.reject(new Error('not to be asked')) });
  await creator.onSelectReportTemplate(toItem({ name: 'Act' }));
  expect(creator.reportFormData.number).toBe('9');
  expect(creator.reportFormData.date!.toDateString()).toBe(new Date().toDateString());
});

test('late answers change nothing: neither the templates of a former kind nor a form after going back', async () => {
  const answers: ((list: unknown[]) => void)[] = [];
  const later = () => new Promise((resolve) => answers.push(resolve));
  const { creator } = openCreator('9', { getReportTypes: later, getWhere: later });
  const { selection } = creator;
  const [word, act] = selection.items as readonly { reportKind: ReportKind }[];
  const loads = [selection.setReportType(word!)];
  await vi.waitUntil(() => answers.length === 1);
  creator.onBackClick();
  loads.push(selection.setReportType(act!));
  await vi.waitUntil(() => answers.length === 2);
  answers[1]!([{ name: 'Act' }]);
  answers[0]!([{ name: 'Precept' }]);
  await Promise.all(loads);
  expect(selection.items.map(({ name }) => name)).toEqual(['Act']);

  const choice = creator.onSelectReportTemplate(selection.items[0] as TemplateItem);
  creator.onBackClick();
  answers[2]!([{ number: '3' }]);
  await choice;
  expect([creator.showFormData, creator.showBackButton]).toEqual([false, false]);
});

test('the caller gets the form, the template and the kind, but nothing that lacks a number or a date', async () => {
  const template = { name: 'Act', templateId: 't', sign: 'kept' };
  const { creator, onApply } = openCreator('9', { getReportTypes: async () => [template], getWhere: async () => [] });
  await creator.selection.setReportType({ reportKind: ReportKind.ACT });
  await creator.onSelectReportTemplate(creator.selection.items[0] as TemplateItem);
  for (const [field, value] of [
    ['number', ''],
    ['date', null],
  ] as const) {
    const { [field]: former } = creator.reportFormData;
    creator.onChangeField(field, value);
    expect(creator.isDisabledApplyButton).toBe(true);
    creator.onChangeField(field, former);
  }
  // The button can be pressed again while the dialog fades out.
  for (let presses = 2; presses--;) creator.onApplyButtonClick();
  expect(onApply).toHaveBeenCalledExactlyOnceWith({ ...template, number: '9', date: TASK_DATE, reportKind: 'act' });
  expect(creator.isOpen).toBe(false);
});

test('while a document is being made, the next one gets the number after it; a refused one frees its number', async () => {
  const answers = {
    getReportTypes: async () => [{ name: 'Act', templateId: 't' }],
    getWhere: async () => [{ number: '14' }],
  };
  const { creator, onApply, open } = openCreator('9', answers);
  let refuse = () => {};
  onApply.mockReturnValue(new Promise<void>((resolve) => (refuse = resolve)));
  const choose = async () => {
    await creator.selection.setReportType({ reportKind: ReportKind.ACT });
    await creator.onSelectReportTemplate(creator.selection.items[0] as TemplateItem);
    return creator.reportFormData.number;
  };
  expect(await choose()).toBe('15');
  creator.onApplyButtonClick();
  open();
  expect(await choose()).toBe('16');
  refuse();
  expect(await choose()).toBe('15');
});

test('an open form gets the next number when a colleague has taken the offered one, but keeps what the user types', async () => {
  const numbers = ['14', '15', undefined, '16'];
  let answer = () => {};
  const getWhere = vi.fn(async () => {
    if (numbers.length === 1) await new Promise<void>((resolve) => (answer = resolve));
    const number = numbers.shift();
    if (!number) throw new Error('no answer');
    return [{ number }];
  });
  const { creator } = openCreator('9', { getWhere });
  await creator.onSelectReportTemplate(toItem({ name: 'Act', templateId: 't' }));
  const hear = async () => {
    const { length } = getWhere.mock.calls;
    Broadcast.trig(ReportEvents.onCreated, { id: 'r' } as ItemChanges<'report'>);
    await expect.poll(() => getWhere.mock.calls.length).toBe(length + 1);
    await new Promise((resolve) => setTimeout(resolve));
    return creator.reportFormData.number;
  };
  expect([await hear(), await hear()]).toEqual(['16', '16']);
  await hear();
  creator.onChangeField('name', 'Act of the roof');
  answer();
  await new Promise((resolve) => setTimeout(resolve));
  expect(creator.reportFormData).toMatchObject({ name: 'Act of the roof', number: '16' });
});
