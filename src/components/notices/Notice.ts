import type { ReactNode } from 'react';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';

export interface Notice {
  message?: ReactNode;
  options?: NoticeOptions & {
    variant?: NoticeVariant;
    anchorOrigin: { vertical: 'bottom'; horizontal: 'center' };
  };
}
