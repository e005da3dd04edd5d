import type { ReactElement } from 'react';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';

export interface Notice {
  /** Must be a string or an element: `enqueueSnackbar` takes any other object for its options. */
  message?: string | ReactElement;
  options?: NoticeOptions & {
    variant?: NoticeVariant;
    anchorOrigin: { vertical: 'bottom'; horizontal: 'center' };
  };
}
