import Box from '@mui/material/Box';
import { useEffect, useRef, useState } from 'react';
import { logFailure } from '~/server/rest/failures/logFailure';
import { Loader } from '~/components/icons/Loader';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { ModelScene } from './ModelScene';
import { readIfc } from './readIfc';

const CENTERED = { position: 'absolute', inset: 0, display: 'grid', placeItems: 'center' };

/** A building model in three dimensions. */
export function ModelViewer({ src }: { src: string }) {
  const place = useRef<HTMLDivElement>(null);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    const opening = new AbortController();
    let scene: ModelScene | undefined;
    async function open(): Promise<void> {
      try {
        const meshes = await readIfc(src, opening.signal);
        opening.signal.throwIfAborted();
        if (!meshes.length) throw new Error('the model has no shapes');
        scene = new ModelScene(place.current!);
        scene.show(meshes);
        setState('shown');
      } catch (failure) {
        if (opening.signal.aborted) return;
        logFailure('a building model could not be shown', failure);
        setState('failed');
      }
    }
    void open();
    return () => {
      opening.abort();
      scene?.dispose();
    };
  }, [src, attempt]);

  function retry(): void {
    setState('loading');
    setAttempt(attempt + 1);
  }

  return (
    <Box ref={place} data-ui-test="modelViewer" aria-busy={state === 'loading'} sx={{ height: '100%' }}>
      {state !== 'shown' && (
        <Box sx={CENTERED}>{state === 'failed' ? <LoadFailure onRetry={retry} /> : <Loader isVisible />}</Box>
      )}
    </Box>
  );
}
