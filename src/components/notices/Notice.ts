import type { SnackbarKey } from 'notistack';
import type { ReactElement } from 'react';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';

/** A notice on the screen, or one that waits for its turn. */
export interface OpenNotice {
  text: string | null;
  about?: string;
  id?: SnackbarKey;
}

export interface Notice {
  /** Must be a string or an element: `enqueueSnackbar` takes any other object for its options. */
  message?: string | ReactElement;
  options?: NoticeOptions & {
    variant?: NoticeVariant;
    anchorOrigin: { vertical: 'bottom'; horizontal: 'center' };
  };
}
