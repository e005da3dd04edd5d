import Stack from '@mui/material/Stack';
import { reaction } from 'mobx';
import { SnackbarProvider } from 'notistack';
import { useLayoutEffect, useRef } from 'react';
import type { Notice, OpenNotice } from './Notice';
import { NoticeCard } from './NoticeCard';

const SHOWN_MS = 6000;
const MOST_AT_ONCE = 3;
/** Those that stay until they are closed leave a place to the others, which would push one out. */
const MOST_LASTING = 2;
const cards = { error: NoticeCard, success: NoticeCard, warning: NoticeCard, info: NoticeCard };

interface Presenter {
  readonly notification: Notice;
  readonly open: Set<OpenNotice>;
}

/** Shows one at a time about each thing: two long texts would cover half of a phone, and the buttons of a question. */
function showLasting(open: ReadonlySet<OpenNotice>): void {
  const first = new Map<string | undefined, OpenNotice>();
  for (const notice of open) if (notice.showLater && !first.has(notice.about)) first.set(notice.about, notice);
  for (const { id, showLater } of [...first.values()].slice(0, MOST_LASTING)) if (id === undefined) showLater!();
}

/** Shows each notice of the presenter, but none twice at a time. Notices in quick succession are stacked. */
export function NotifyProvider({ presenter }: { presenter: Presenter }) {
  const snackbars = useRef<SnackbarProvider>(null);
  useLayoutEffect(
    () =>
      // A reaction sees every notice; a render would miss one that is replaced before it runs.
      reaction(
        () => presenter.notification,
        ({ message, options: { about, persist, onClose, ...options } = {} }) => {
          if (!message) return;
          const { open } = presenter;
          const text = typeof message === 'string' ? message : message.key;
          // `preventDuplicate` would also drop notices that read the same but open different things.
          const same = !('onOpen' in options) && [...open].find((notice) => notice.text === text);
          if (same) return void (same.about = about);
          // Lasting notices about one thing become one of several lines, which the user closes once.
          const lines = persist && about && typeof message === 'string' ? new Set([message]) : undefined;
          const waiting = lines && [...open].find((each) => each.about === about && each.lines && !each.id);
          if (waiting) {
            waiting.lines!.add(text!);
            return void waiting.onClose.push(onClose);
          }
          const notice: OpenNotice = { text, about, lines, onClose: [onClose] };
          open.add(notice);
          const callbacks = {
            // `NotifyPresenter.close` has already taken out what the app closes: this is the user.
            onClose: () => open.delete(notice) && notice.onClose.forEach((tell) => tell?.()),
            onExited: () => showLasting(open),
          };
          const show = () => {
            const shown = lines ? (
              <Stack spacing={1}>
                {[...lines].map((line) => (
                  <div key={line}>{line}</div>
                ))}
              </Stack>
            ) : (
              message
            );
            notice.id = snackbars.current?.enqueueSnackbar(shown, { ...options, persist, ...callbacks });
          };
          if (!persist) return show();
          notice.showLater = show;
          showLasting(open);
        },
        { fireImmediately: true },
      ),
    [presenter],
  );
  return <SnackbarProvider ref={snackbars} Components={cards} maxSnack={MOST_AT_ONCE} autoHideDuration={SHOWN_MS} />;
}
