import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import { confirmDelete } from '~/components/dialogs/confirm/confirmDelete';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { CalendarIcon, ClockIcon, DeleteIcon, StatusIcon } from '~/components/icons/icons';
import { CardWithContextMenu } from '~/components/lists/items/CardWithContextMenu';
import { ActionMenuList } from '~/components/menus/ActionMenuList';
import { getScreenType } from '~/components/root/getScreenType';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { clampLines } from '~/components/theme/clampLines';
import type { InspectionStatus } from '../readStatuses';
import { words } from '../words';
import type { InspectionRequestListPresenter } from './InspectionRequestListPresenter';
import { requestRights } from './requestRights';

interface Props {
  request: InspectionRequestAggregate;
  presenter: InspectionRequestListPresenter;
}

/** The lowest, in pixels. */
export const INSPECTION_REQUEST_CARD_HEIGHT = 180;

const LOOK = {
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'stretch',
  justifyContent: 'flex-start',
  width: '100%',
  height: '100%',
  minHeight: INSPECTION_REQUEST_CARD_HEIGHT,
  p: 2,
  borderRadius: CORNER_RADIUS.LARGE,
  bgcolor: 'background.paper',
  textAlign: 'left',
  userSelect: 'none',
  WebkitTouchCallout: 'none',
} as const;

const WIDE_LOOK = { ...LOOK, '&:hover': { bgcolor: 'grey.200' } };

const BADGE = {
  display: 'flex',
  gap: 1,
  alignItems: 'center',
  alignSelf: 'flex-start',
  minWidth: 64,
  height: 32,
  mb: 1.5,
  px: 1,
  borderRadius: CORNER_RADIUS.SMALL,
  bgcolor: 'grey.100',
};

/** An empty one keeps its place. */
const LINE = { minHeight: 20 };

const ICON = { color: 'text.secondary', fontSize: 16 };

/** Drawn when the menu opens: only then are the hooks asked. */
function Menu({ request, presenter }: Props) {
  const { numberplate, title } = request;
  const remove = () =>
    confirmDelete(() => presenter.onRemoveInspectionRequest(request.id), {
      title: words.text('inspectionRequest.confirmDelete'),
      message: [numberplate && `№${numberplate}`, title].filter(Boolean).join(' '),
      confirmUiTestId: 'applyDeleteScheduleButton',
    });
  return (
    <ActionMenuList
      actions={[
        {
          title: words.text('inspectionRequest.changeState'),
          icon: <StatusIcon fontSize="small" />,
          disabled: !requestRights.canChangeStatus(request),
          uiTestId: 'changeStatusButton',
          onClick: () => presenter.openStatusCommandMenu(request),
        },
        {
          title: words.text('inspectionRequest.deleteInspectionSchedule'),
          icon: <DeleteIcon fontSize="small" />,
          color: 'error.main',
          disabled: !requestRights.canDelete(request),
          uiTestId: 'deleteScheduleButton',
          onClick: remove,
        },
      ]}
    />
  );
}

function Times({ startTime, endTime }: Pick<InspectionRequestAggregate, 'startTime' | 'endTime'>) {
  const { getDateMonthAndYear, getHoursAndMinutes } = DateUtils;
  return (
    <Box sx={{ display: 'flex', gap: 1, alignItems: 'center', mt: 'auto', pt: 1.5, typography: 'caption' }}>
      <CalendarIcon sx={ICON} />
      {startTime ? getDateMonthAndYear(startTime) : words.text('inspectionRequest.notInstalled')}
      {startTime && endTime && (
        <>
          <ClockIcon sx={{ ...ICON, ml: 1 }} />
          {getHoursAndMinutes(startTime)} - {getHoursAndMinutes(endTime)}
        </>
      )}
    </Box>
  );
}

interface CardProps extends Pick<InspectionRequestAggregate, 'title' | 'description' | 'startTime' | 'endTime'> {
  id: string;
  numberplate?: string;
  status?: InspectionStatus;
  isWide: boolean;
  onClick: (id: string) => void;
}

/** Compares what is shown: after a change of the hooks, all requests of a list are new objects. */
const Card = memo(({ id, numberplate, status, title, description, startTime, endTime, isWide, onClick }: CardProps) => (
  <ButtonBase data-ui-test="inspectionRequest" onClick={() => onClick(id)} sx={isWide ? WIDE_LOOK : LOOK}>
    <Box sx={BADGE}>
      {status && <IconByStatus status={status} fontSize="small" titleAccess={status.name} />}
      {numberplate && <Typography variant="caption">№{numberplate}</Typography>}
    </Box>
    <Typography component="div" sx={clampLines(2)}>
      {title}
    </Typography>
    {description?.split(/\r?\n/).map((line, place) => (
      <Typography key={place} variant="caption" component="div" color="textSecondary" noWrap sx={LINE}>
        {line}
      </Typography>
    ))}
    <Times startTime={startTime} endTime={endTime} />
  </ButtonBase>
));

export const InspectionRequestCard = observer(({ request, presenter }: Props) => (
  <CardWithContextMenu menuItems={<Menu request={request} presenter={presenter} />}>
    <Card
      id={request.id}
      numberplate={request.numberplate}
      status={presenter.findStatus(request)}
      title={request.title}
      description={request.description}
      startTime={request.startTime}
      endTime={request.endTime}
      isWide={getScreenType().isWideScreen}
      onClick={presenter.openRequest.onClickInspectionRequestCard}
    />
  </CardWithContextMenu>
));
