import TextField from '@mui/material/TextField';
import { memo, useState } from 'react';
import { DropDownIcon } from '~/components/icons/icons';
import type { ActivityView } from './ActivityView';

/** The list is anchored at its end, so fields that open would push the line above them up and away. */
function keepInPlace(fields: HTMLElement | null): void {
  fields?.closest('.history')?.scrollBy(0, -fields.offsetHeight);
  fields?.scrollIntoView({ block: 'nearest' });
}

/** The new values of the fields that have changed. */
const HistoryItemFieldsChanges = ({ changes }: Pick<ActivityView, 'changes'>) => (
  <div className="changes" ref={keepInPlace}>
    {changes.map(({ field, value }) => (
      <TextField
        key={field}
        fullWidth
        multiline
        label={field}
        value={value}
        slotProps={{ input: { readOnly: true } }}
      />
    ))}
  </div>
);

export const HistoryListItem = memo(({ activity }: { activity: ActivityView }) => {
  const { text, date, user, expandable, changes } = activity;
  const [isOpen, setIsOpen] = useState(false);
  const face = (
    <>
      <span className="what">{text}</span>
      <span className="when">{`${date} • ${user.name}`}</span>
    </>
  );
  if (!expandable) return <div className="entry">{face}</div>;
  return (
    <details className="entry" onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
      <summary>
        {face}
        <DropDownIcon />
      </summary>
      {isOpen && <HistoryItemFieldsChanges changes={changes} />}
    </details>
  );
});
