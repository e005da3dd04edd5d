import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { useTexts } from '~/i18n/useTexts';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import { confirmedAction } from '~/components/dialogs/confirmedAction';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { CalendarIcon, ClockIcon, DeleteIcon, StatusIcon } from '~/components/icons/icons';
import { CardWithContextMenu } from '~/components/lists/CardWithContextMenu';
import { ActionMenuList } from '~/components/menus/ActionMenuList';
import { getScreenType } from '~/components/root/getScreenType';
import { CORNER_RADIUS } from '~/components/theme/CORNER_RADIUS';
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

const TWO_LINES = {
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
  overflowWrap: 'anywhere',
} as const;

const ICON = { color: 'text.secondary', fontSize: 16 };

/** Drawn when the menu opens: only then are the hooks asked. */
function Menu({ request, presenter }: Props) {
  const text = useTexts();
  const remove = () =>
    confirmedAction({
      question: {
        title: words.text('inspectionRequest.confirmDelete'),
        confirmLabel: text('common:common.delete'),
        cancelLabel: text('common:common.cancel'),
        confirmUiTestId: 'applyDeleteScheduleButton',
        cancelUiTestId: 'cancelButton',
        titleVariant: getScreenType().isWideScreen ? 'body1' : 'body2',
        isAlert: true,
      },
      run: () => presenter.onRemoveInspectionRequest(request.id),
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

/** Drawn again only when its request or the statuses change. */
export const InspectionRequestCard = observer(({ request, presenter }: Props) => {
  const { id, numberplate, title, description, startTime, endTime } = request;
  const status = presenter.findStatus(request);
  return (
    <CardWithContextMenu menuItems={<Menu request={request} presenter={presenter} />}>
      <ButtonBase
        data-ui-test="inspectionRequest"
        onClick={() => void presenter.onClickInspectionRequestCard(id)}
        sx={[LOOK, getScreenType().isWideScreen && { '&:hover': { bgcolor: 'grey.200' } }]}
      >
        <Box
          sx={{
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
          }}
        >
          {status && <IconByStatus status={status} fontSize="small" titleAccess={status.name} />}
          {numberplate && <Typography variant="caption">№{numberplate}</Typography>}
        </Box>
        <Typography component="div" sx={TWO_LINES}>
          {title}
        </Typography>
        {description?.split(/\r?\n/).map((line, place) => (
          <Typography key={place} variant="caption" component="div" color="textSecondary" noWrap sx={{ minHeight: 20 }}>
            {line}
          </Typography>
        ))}
        <Times startTime={startTime} endTime={endTime} />
      </ButtonBase>
    </CardWithContextMenu>
  );
});
