/*
 * Puts the viewer of drawings into a div and connects it with React through one CafmPresenter.
 * Props flow into the presenter by effects, and its observable fields decide which of the toolbar,
 * delete button, retry bar and text dialog are seen. Changes by the user come back through
 * onChange, and the parent is expected to return them as shapes. The effects depend on their
 * order: the first one hands over url and shapes before the next ones compare them.
 */
import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import Paper from '@mui/material/Paper';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { DeleteIcon } from '~/components/icons/icons';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { CAFM_ACTION } from './CAFM_ACTION';
import type { CafmMark } from './CafmFormData';
import { CafmPresenter, DELETE_BUTTON_SIZE } from './CafmPresenter';
import { CafmTextDialog } from './CafmTextDialog';
import { CafmToolbar } from './CafmToolbar';
import { RetryBar } from './RetryBar';

interface Props {
  /** The folder of the converted drawing. */
  url: string;
  shapes: readonly CafmMark[];
  /** The user can change the marks. */
  showActions: boolean;
  isWideScreen: boolean;
  className?: string;
  /** Receives all marks after each change by the user. */
  onChange: (marks: readonly CafmMark[]) => void;
  onTap?: (pin: CafmMark) => void;
}

/** px */
const BELOW_TOOLBAR = 72;

const WHOLE = { position: 'absolute', inset: 0 } as const;

/** A drawing with marks on it. */
export const Cafm = observer(({ url, shapes, showActions, isWideScreen, className, onChange, onTap }: Props) => {
  const t = useTexts();
  const place = useRef<HTMLDivElement>(null);
  // Made once per mounted component, because the presenter holds the viewer and the marks between
  // renders.
  const [presenter] = useState(() => new CafmPresenter());
  const { position } = presenter;

  // The presenter keeps the listeners it got at the start. Effect events let them reach the
  // onChange and onTap of the latest render instead of those of the first.
  const change = useEffectEvent(onChange);
  const tap = useEffectEvent((pin: CafmMark) => onTap?.(pin));
  // Reads url and shapes without making them dependencies, so that a new value does not restart
  // the viewer. Later values go through the two effects below.
  const start = useEffectEvent(() =>
    presenter.initialize(url, shapes, place.current!, {
      onChange: (marks) => change(marks),
      onTap: (pin) => tap(pin),
    }),
  );
  useEffect(() => {
    void start();
    return () => presenter.unmount();
  }, [presenter]);
  // Does nothing at mounting, since initialize has already stored the same url before its first
  // await.
  useEffect(() => presenter.loadPlanByUrl(url), [presenter, url]);
  // Marks that the parent returns after onChange arrive here, too. They equal those already drawn,
  // so nothing is drawn again.
  useEffect(() => presenter.setShapes(shapes), [presenter, shapes]);
  useEffect(() => {
    // Back to panning, which also clears the selection, so no drawing tool stays active once the
    // marks may not be changed.
    if (!showActions) return presenter.onClickAction(CAFM_ACTION.MOVE);
    // Presses inside the drawing are left out, as they belong to the tool: the second corner of a
    // polygon would otherwise end it.
    const finish = ({ target }: Event) => {
      if (!place.current?.contains(target as Node)) presenter.finishDrawing();
    };
    // With the press, so that the button that is pressed already acts on all marks.
    document.addEventListener('pointerdown', finish, true);
    return () => document.removeEventListener('pointerdown', finish, true);
  }, [presenter, showActions]);

  return (
    <Box className={className} sx={{ ...WHOLE, overflow: 'hidden', bgcolor: 'background.paper' }}>
      <div ref={place} id="cafm-id" style={WHOLE} onClick={() => presenter.onClickDrawing()}>
        <div className="fenpoint-drawing-indicator">drawing...</div>
      </div>
      {showActions && <CafmToolbar presenter={presenter} isWideScreen={isWideScreen} />}
      {showActions && position && (
        <Paper variant="outlined" sx={{ position: 'absolute', zIndex: Z_INDEX_CONST.TOOLS, ...position }}>
          <IconButton
            aria-label={t('common:cafm.actions.delete')}
            data-ui-test="deleteMarkButton"
            onClick={() => presenter.deleteAnno()}
            sx={{ width: DELETE_BUTTON_SIZE, height: DELETE_BUTTON_SIZE }}
          >
            <DeleteIcon />
          </IconButton>
        </Paper>
      )}
      {presenter.hasFailed && <RetryBar top={BELOW_TOOLBAR} onRetry={presenter.reload} />}
      <CafmTextDialog isOpen={Boolean(presenter.textRequest)} onEnter={(text) => presenter.onEnterText(text)} />
    </Box>
  );
});
