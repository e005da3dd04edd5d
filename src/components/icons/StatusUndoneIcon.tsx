import { createSvgIcon } from '@mui/material/utils';

/** For a table that draws thousands of them. The component takes ten times as long. */
export const STATUS_UNDONE_PATH =
  'M12 2a10 10 0 1 0 0 20 10 10 0 0 0 0-20m0 18a8 8 0 1 1 0-16 8 8 0 0 1 0 16' +
  'M7.5 10.5a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3m4.5 0a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3m4.5 0a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3';

/** A ring around three dots: something that has a status, whatever it is. */
export const StatusUndoneIcon = createSvgIcon(<path d={STATUS_UNDONE_PATH} />, 'StatusUndone');
