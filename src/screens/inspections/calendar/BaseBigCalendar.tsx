import { observer } from 'mobx-react-lite';
import { type ReactNode, useMemo } from 'react';
import { getScreenType } from '~/components/root/getScreenType';
import { BigCalendar, type BigCalendarProps } from './BigCalendar';
import { bigCalendarHelper } from './bigCalendarHelper';
import { BigCalendarMobile } from './BigCalendarMobile';
import type { EditInspectionCalendarDialogPresenter } from './EditInspectionCalendarDialogPresenter';

interface Props {
  presenter: EditInspectionCalendarDialogPresenter;
  /** For narrow screens. */
  drawerContent?: ReactNode;
  onShowDialogTitle?: (isShown: boolean) => void;
}

/** The calendar of the reviewers, in which the user places the inspection. */
export const BaseBigCalendar = observer(({ presenter, drawerContent, onShowDialogTitle }: Props) => {
  const { isWideScreen, isMobileScreen } = getScreenType();
  const { plan, calendarEventList, onSelectPeriod } = presenter;
  const [min, max] = useMemo(
    () => [bigCalendarHelper.getMinDateBigCalendar(), bigCalendarHelper.getMaxDateBigCalendar()],
    [],
  );
  if (!plan) return null;
  const onSelect: BigCalendarProps['onEventDrop'] & BigCalendarProps['onSelectSlot'] = ({ start, end }) =>
    plan.setRange(new Date(start), new Date(end));
  const shared = {
    events: plan.placeAmong(calendarEventList),
    selectable: true,
    appointmentDate: plan.appointmentDate,
    onSelectPeriod,
    onEventDrop: onSelect,
    onEventResize: onSelect,
  };
  if (!isWideScreen) {
    return (
      <BigCalendarMobile
        {...shared}
        isMobileScreen={isMobileScreen}
        minCurrentDate={min}
        maxCurrentDate={max}
        handleSelectSlot={onSelect}
        onChangeAppointmentDate={plan.setDay}
        drawerContent={drawerContent}
        onShowDialogTitle={(isShown) => onShowDialogTitle?.(isShown)}
      />
    );
  }
  return (
    <BigCalendar
      {...shared}
      isToolbar
      isDragAndDropCalendar
      min={min}
      max={max}
      onSelectSlot={onSelect}
      isSwitchDayView={plan.isSwitchDayView}
      stopSwitchingDayView={plan.stopSwitchingDayView}
      draggableAccessor={bigCalendarHelper.isOwnerEvent}
      resizableAccessor={bigCalendarHelper.isOwnerEvent}
    />
  );
});
