import type { ReactElement } from 'react';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';

export interface Notice {
  /** A plain text or an element: the notices take any other object for their options. */
  message?: string | ReactElement;
  options?: NoticeOptions & {
    variant?: NoticeVariant;
    anchorOrigin: { vertical: 'bottom'; horizontal: 'center' };
  };
}
