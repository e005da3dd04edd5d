import Autocomplete from '@mui/material/Autocomplete';
import Paper from '@mui/material/Paper';
import Stack from '@mui/material/Stack';
import TextField from '@mui/material/TextField';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { translate } from '~/i18n/translate';
import { getShownName } from '~/entities/user/getShownName';
import type { User } from '~/entities/user/User';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { DialogActionButtons } from '~/components/dialogs/parts/DialogActionButtons';
import { UniversalDialog } from '~/components/dialogs/UniversalDialog';
import { DateRangePickerField } from '~/components/pickers/DateRangePickerField';
import { getScreenType } from '~/components/root/getScreenType';
import { useListOfField } from '~/components/root/useListOfField';
import type { ReportListPresenter } from './ReportListPresenter';
import { words } from './words';

interface Props {
  presenter: ReportListPresenter;
}

function AutocompleteFilterByName(users: User[], { inputValue }: { inputValue: string }): User[] {
  const matches = ObjectSearch.createNameChecker(inputValue);
  return users.filter((user) => matches(getShownName(user)));
}

interface FieldsProps extends Props {
  onValidate: (areDatesValid: boolean) => void;
}

const Fields = observer(({ presenter, onValidate }: FieldsProps) => {
  const { filterParams, selectUserOptions } = presenter;
  const datesId = useId();
  const owners = useListOfField();
  return (
    <Stack spacing={3} sx={{ py: 2 }}>
      <Stack spacing={1} role="group" aria-labelledby={datesId}>
        <Typography id={datesId} variant="body2" color="textSecondary">
          {words.text('report-list.reportDate')}
        </Typography>
        <DateRangePickerField
          fullWidth
          startText={words.text('filter.date.start')}
          endText={words.text('filter.date.end')}
          placeholder={words.text('filter.date.format')}
          value={filterParams.dates}
          onChange={presenter.setFilterDateRangeParams}
          onValidate={onValidate}
        />
      </Stack>
      <Autocomplete
        // Only the reset empties the field.
        disableClearable
        value={filterParams.owner as User}
        options={selectUserOptions}
        filterOptions={AutocompleteFilterByName}
        getOptionLabel={getShownName}
        getOptionKey={({ id }) => id}
        isOptionEqualToValue={(one, other) => one.id === other.id}
        noOptionsText={words.text('filter.searchNoResult')}
        {...owners}
        onOpen={() => {
          owners.onOpen();
          presenter.onOpenOwnerFilter();
        }}
        onChange={(_, owner) => presenter.setFilterOwnerParams(owner)}
        renderInput={(params) => <TextField {...params} label={words.text('filter.owner')} />}
      />
    </Stack>
  );
});

/** Stands beside the list where there is room, and else covers it while it is open. */
export const Filter = observer(({ presenter, isOpen, onClose }: Props & { isOpen: boolean; onClose: () => void }) => {
  const { isWideScreen } = getScreenType();
  const [areDatesValid, setAreDatesValid] = useState(true);
  const [resetCount, setResetCount] = useState(0);
  const title = translate.getTranslate('filter.popupTitle');
  // Made anew at a reset: a date that is no real one stands in its field only, where the presenter cannot clear it.
  const fields = <Fields key={resetCount} presenter={presenter} onValidate={setAreDatesValid} />;
  const actions: DialogAction[] = [
    {
      title: words.text('filter.resetButton'),
      buttonVariant: 'outlined',
      fullWidth: true,
      onClick: () => {
        presenter.resetFilter();
        setResetCount(resetCount + 1);
      },
    },
    {
      title: translate.getTranslate('filter.apply'),
      buttonVariant: 'contained',
      color: 'primary',
      fullWidth: true,
      disabled: !areDatesValid,
      onClick: () => {
        presenter.applyFilterParams();
        onClose();
      },
    },
  ];
  if (!isWideScreen) {
    return (
      <UniversalDialog isOpen={isOpen} title={title} actions={actions} onClose={onClose}>
        {fields}
      </UniversalDialog>
    );
  }
  return (
    <Paper elevation={0} component="aside" className="reports-filter" aria-label={title}>
      <Typography variant="subtitle1" component="h2">
        {title}
      </Typography>
      {fields}
      <DialogActionButtons actions={actions} />
    </Paper>
  );
});
