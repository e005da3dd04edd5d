import { screenTexts } from '~/i18n/screenTexts';
import { FILTER_CATEGORY_GROUP } from '~/entities/inspection-request/FILTER_CATEGORY_GROUP';
import type { FILTER_TYPE } from '~/entities/inspection-request/FILTER_TYPE';
import { CalendarIcon, SearchIcon, StatusIcon, UserIcon } from '~/components/icons/icons';
import { words } from '../words';

interface FilterLook {
  Icon: typeof SearchIcon;
  getTitle: () => string;
}

interface CategoryLook extends FilterLook {
  group: FILTER_CATEGORY_GROUP;
  uiTestId: string;
}

const { STATUSES, DATE, USERS } = FILTER_CATEGORY_GROUP;
const common = (key: string) => () => screenTexts().t(`common:${key}`);

/** The filters that the filter dialog offers, in its order. */
export const FILTER_CATEGORIES = {
  status: {
    group: STATUSES,
    Icon: StatusIcon,
    getTitle: common('filterMenu.option.status'),
    uiTestId: 'filterByStatus',
  },
  createdDate: {
    group: DATE,
    Icon: CalendarIcon,
    getTitle: common('filterMenu.option.createDate'),
    uiTestId: 'filterByCreateDate',
  },
  inspectionDate: {
    group: DATE,
    Icon: CalendarIcon,
    getTitle: common('filterMenu.option.inspectionDate'),
    uiTestId: 'filterByInspectionDate',
  },
  owner: {
    group: USERS,
    Icon: UserIcon,
    getTitle: () => words.text('inspectionRequest.participantLabel.owner'),
    uiTestId: 'filterByOwner',
  },
  assignedTo: {
    group: USERS,
    Icon: UserIcon,
    getTitle: () => words.text('inspectionRequest.participantLabel.assignedTo'),
    uiTestId: 'filterByReviewer',
  },
} as const satisfies Partial<Record<FILTER_TYPE, CategoryLook>>;

export const FILTER_LOOK: Readonly<Record<FILTER_TYPE, FilterLook>> = {
  ...FILTER_CATEGORIES,
  title: { Icon: SearchIcon, getTitle: common('common.search') },
};
