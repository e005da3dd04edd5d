import Box from '@mui/material/Box';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { ForgeObject } from '~/vocabulary/events/ForgeEvents';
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
export function ForgeModelViewer({ className, ...props }: ForgeModelViewerProps) {
  const place = useRef<HTMLDivElement>(null);
  const change = useEffectEvent(props.onChange);
  const start = useEffectEvent((presenter: ForgeViewerPresenter) => {
    const { model, forgeObjects, position } = props;
    void presenter.initialize(model, place.current!, forgeObjects, position, (...changes) => change(...changes));
  });
  useEffect(() => {
    const presenter = new ForgeViewerPresenter();
    start(presenter);
    return () => presenter.unmount();
  }, []);
  return <Box ref={place} className={className} sx={{ position: 'relative', width: 1, height: 1 }} />;
}
