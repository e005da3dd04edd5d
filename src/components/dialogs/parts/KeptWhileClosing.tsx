import { memo, type ReactNode } from 'react';

/** Skips the drawing of a closed dialog's content, which its owner may have emptied, so that it stays while the dialog fades out. */
export const KeptWhileClosing = memo(
  ({ children }: { isOpen: boolean; children: ReactNode }) => children,
  (_, { isOpen }) => !isOpen,
);
