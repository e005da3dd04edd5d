import Box from '@mui/material/Box';
import { endOfDay, isSameDay, setHours, startOfDay } from 'date-fns';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { notify } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { toDueDay } from '~/entities/task/toDueDay';
import { DatePicker } from '~/components/pickers/DatePicker';
import { DateText } from '~/components/pickers/DateText';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { words } from './words';

interface DateFieldProps {
  label: string;
  value: number | null;
  disabled: boolean;
  onSave: (date: Date) => void;
}

const isDay = (date: Date | null): date is Date =>
  date !== null && DateUtils.isValidDate(date) && !DateText.findBrokenLimit(date);

/** Saves a picked day at once, and a typed one when the field is left. */
function DateField({ value, onSave, ...field }: DateFieldProps) {
  const { label } = field;
  const [typed, setTyped] = useState<Date>();
  /** What the user has left in the field, if it is no date, such as "20.02". */
  const refused = useRef('');

  // The field's own remark goes with the dialog, which many close right after typing.
  useEffect(
    () => () => {
      const text = escapeHtml(refused.current);
      if (text) notify('warning', words.text('issueDialog.event.noDate', label, text));
    },
    [label],
  );

  function save(date: Date): void {
    if (value === null || !isSameDay(date, value)) onSave(date);
  }

  return (
    <DatePicker
      {...field}
      fullWidth
      value={typed ?? value}
      placeholder={words.text('issueDialog.tab.main.datePlaceholder')}
      // With this the field itself tells what is wrong with a typed date.
      onError={() => {}}
      onChange={(date, text) => {
        // Another value would replace the text that is being typed: "31.12" passes through "31.11".
        if (!isDay(date)) return;
        refused.current = '';
        if (text === undefined) save(date);
        else setTyped(date);
      }}
      onBlur={({ target }) => {
        // A text that was erased again, wholly or in part, has not been reported to `onChange`.
        const text = target.value.trim();
        if (typed && text === DateText.write(typed, DateText.FORMAT)) save(typed);
        const isStored = text === DateText.write(value, DateText.FORMAT);
        refused.current = isStored || isDay(DateText.read(DateText.completeYear(text), DateText.FORMAT)) ? '' : text;
        setTyped(undefined);
      }}
    />
  );
}

const NOON = 12;
const GRID = { display: 'grid', columnGap: { xs: 1, sm: 3 }, rowGap: 3, gridTemplateColumns: '1fr 1fr' };

export const IssueDatesBlock = observer(({ viewModel }: { viewModel: IssueDialogViewModel }) => {
  const { taskFields, updateTaskField } = viewModel;
  const disabled = !viewModel.rights.canEditTask;
  return (
    <Box sx={GRID}>
      <DatePicker
        fullWidth
        readOnly
        disabled={disabled}
        label={words.text('issueDialog.tab.main.createdDate')}
        value={taskFields.createdDate}
      />
      <DateField
        label={words.text('issueDialog.tab.main.dueDate')}
        value={taskFields.dueDate && toDueDay(taskFields.dueDate)}
        disabled={disabled}
        // The whole day may still be used.
        onSave={(date) => void updateTaskField('dueDate', endOfDay(date).getTime())}
      />
      <DatePicker
        fullWidth
        readOnly
        disabled={disabled}
        label={words.text('issueDialog.tab.main.completeDate')}
        placeholder={words.text('issueDialog.tab.main.completeDatePlaceholder')}
        value={taskFields.completeDate}
      />
      <DateField
        label={words.text('issueDialog.tab.main.reportDate')}
        value={taskFields.reportDate}
        disabled={disabled}
        // Documents name this day, also those that are made in another time zone. Midnight would be the day before in
        // all zones to the west.
        onSave={(date) => void updateTaskField('reportDate', setHours(startOfDay(date), NOON).getTime())}
      />
    </Box>
  );
});
