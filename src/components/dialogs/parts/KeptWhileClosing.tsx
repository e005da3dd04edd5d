import { memo, type ReactNode } from 'react';

/** Keeps the content of a closed dialog, which its owner may have emptied, while the dialog fades out. */
export const KeptWhileClosing = memo(
  ({ children }: { isOpen: boolean; children: ReactNode }) => children,
  (_, { isOpen }) => !isOpen,
);
