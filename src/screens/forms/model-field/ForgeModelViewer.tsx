import Box from '@mui/material/Box';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { LoadFailure } from '~/components/lists/LoadFailure';
import type { ForgeObject } from '~/vocabulary/events/plans/ForgeEvents';
import type { ForgePosition } from './ForgeLibrary';
import { type ForgeModel, ForgeViewerPresenter, type OnChangeObjects } from './ForgeViewerPresenter';

export interface ForgeModelViewerProps {
  model: ForgeModel;
  forgeObjects: readonly ForgeObject[];
  position: ForgePosition | null;
  onChange: OnChangeObjects;
  className?: string;
}

/** The vendor's viewer. It starts once: what changes later does not start it again. */
function StartedViewer({ className, onFailed, ...props }: ForgeModelViewerProps & { onFailed: () => void }) {
  const place = useRef<HTMLDivElement>(null);
  const change = useEffectEvent(props.onChange);
  const start = useEffectEvent((presenter: ForgeViewerPresenter) => {
    const { model, forgeObjects, position } = props;
    const onChange: OnChangeObjects = (...changes) => change(...changes);
    void presenter.initialize(model, place.current!, forgeObjects, position, onChange, onFailed);
  });
  useEffect(() => {
    const presenter = new ForgeViewerPresenter();
    start(presenter);
    return () => presenter.unmount();
  }, []);
  return <Box ref={place} className={className} sx={{ position: 'relative', width: 1, height: 1 }} />;
}

export function ForgeModelViewer(props: ForgeModelViewerProps) {
  const [hasFailed, setHasFailed] = useState(false);
  if (!hasFailed) return <StartedViewer {...props} onFailed={() => setHasFailed(true)} />;
  return (
    <Box role="alert" sx={{ display: 'grid', placeItems: 'center', height: 1 }}>
      <LoadFailure onRetry={() => setHasFailed(false)} />
    </Box>
  );
}
