/*
 * Lists the stored inspection requests as buttons, latest start time first, and opens the calendar
 * dialog over the one that is clicked. The list is read once per mount and kept in component
 * state. A click takes only the id from the listed request and reads the aggregate again, so the
 * dialog and the save work on what the repository returns at that moment. A failure of the first
 * read or of opening goes to showFailure.
 */
import Button from '@mui/material/Button';
import Stack from '@mui/material/Stack';
import type { ServiceIdentifier } from 'inversify';
import { useEffect, useState } from 'react';
import { useInject } from '~/kernel/injection/useInject';
import { showFailure } from '~/server/rest/failures/showFailure';
import { Sort } from '~/data/core/specification/Sort';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import type { InspectionRequestAggregateRepository } from '~/entities/inspection-request/InspectionRequestAggregateRepository';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import { UserMapper } from '~/entities/user/UserMapper';
import { UserUtils } from '~/entities/user/UserUtils';
import type { EditInspectionCalendarDialogPresenter } from '~/screens/inspections/calendar/EditInspectionCalendarDialogPresenter';
import { Page } from '../components/Page';
import { t } from '../t';

/**
 * Resolves the repository at each call, not when the module loads, so readRequests can wait for
 * the start contexts first.
 */
const getRepository = () =>
  useInject(
    InspectionRequestDiType.InspectionRequestAggregateRepository as ServiceIdentifier<InspectionRequestAggregateRepository>,
  );

async function readRequests(): Promise<InspectionRequestAggregate[]> {
  await awaitStartContexts();
  return getRepository().getInspectionRequestAggregateList({}, { sort: Sort.dsc('startTime') });
}

/** Opens the calendar on a stored request, which no screen does. */
export function CalendarSection() {
  const [requests, setRequests] = useState<readonly InspectionRequestAggregate[]>([]);
  // The void matters: useEffect takes a returned value for its cleanup function, and a promise is
  // none.
  const read = () => void readRequests().then(setRequests, showFailure);
  useEffect(read, []);

  async function open({ id }: InspectionRequestAggregate): Promise<void> {
    const dialog = useInject(
      InspectionRequestDiType.EditInspectionCalendarDialogPresenter as ServiceIdentifier<EditInspectionCalendarDialogPresenter>,
    );
    const aggregate = await getRepository().getById(id);
    // The aggregate holds only the ids of its reviewers, so the users are read and mapped before
    // the dialog opens.
    const reviewers = UserMapper.toSelectionViewDto(await UserUtils.getUsersByIds(aggregate.reviewers));
    await dialog.showModal({
      item: { aggregate, reviewers },
      // The update gets both the aggregate as it was read above and the changed one from the
      // dialog.
      onClickSave: (changed) => getRepository().update(aggregate, changed),
    });
  }

  return (
    <Page title={t('Календарь проверок', 'Calendar of inspections')}>
      <Stack spacing={1} sx={{ alignItems: 'start' }}>
        {requests.map((request) => (
          <Button key={request.id} variant="outlined" onClick={() => void open(request).catch(showFailure)}>
            {request.title}
          </Button>
        ))}
      </Stack>
    </Page>
  );
}
