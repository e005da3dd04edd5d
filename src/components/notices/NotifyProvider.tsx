import { reaction } from 'mobx';
import { SnackbarProvider } from 'notistack';
import { useLayoutEffect, useRef } from 'react';
import type { Notice } from './Notice';
import { NoticeCard } from './NoticeCard';

const SHOWN_MS = 6000;
const MOST_AT_ONCE = 3;
const cards = { error: NoticeCard, success: NoticeCard, warning: NoticeCard, info: NoticeCard };

/** Shows each notice of the presenter, but none twice at a time. Notices in quick succession are stacked. */
export function NotifyProvider({ presenter }: { presenter: { readonly notification: Notice } }) {
  const snackbars = useRef<SnackbarProvider>(null);
  /** The option `preventDuplicate` would also drop what is said again while the former notice fades out. */
  const open = useRef(new Set<string | null>());
  useLayoutEffect(
    () =>
      // A reaction sees every notice; a render would miss one that is replaced before it runs.
      reaction(
        () => presenter.notification,
        ({ message, options }) => {
          if (!message) return;
          const text = typeof message === 'string' ? message : message.key;
          if (open.current.has(text)) return;
          open.current.add(text);
          const onClose = () => void open.current.delete(text);
          snackbars.current?.enqueueSnackbar(message, { ...options, onClose });
        },
        { fireImmediately: true },
      ),
    [presenter],
  );
  return <SnackbarProvider ref={snackbars} Components={cards} maxSnack={MOST_AT_ONCE} autoHideDuration={SHOWN_MS} />;
}
