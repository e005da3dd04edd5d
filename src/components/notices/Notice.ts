import type { SnackbarKey } from 'notistack';
import type { ReactElement } from 'react';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';

/** A notice on the screen, or one that waits for its turn. */
export interface OpenNotice {
  text: string | null;
  about?: string;
  /** Only once it has been handed to the screen. */
  id?: SnackbarKey;
  /** Only a notice that stays until it is closed has it: shows it when its turn comes. */
  showLater?: () => void;
  /** What such a notice says, if that is short. While it waits for its turn, others about the same thing join it. */
  lines?: Set<string>;
  onClose: ((() => void) | undefined)[];
}

export interface Notice {
  /** Must be a string or an element: `enqueueSnackbar` takes any other object for its options. */
  message?: string | ReactElement;
  options?: NoticeOptions & {
    variant?: NoticeVariant;
    anchorOrigin: { vertical: 'bottom'; horizontal: 'center' };
  };
}
