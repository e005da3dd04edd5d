import Box from '@mui/material/Box';
import Paper from '@mui/material/Paper';
import Typography from '@mui/material/Typography';
import { useEffect, useRef, useState } from 'react';
import { logFailure } from '~/server/rest/failures/logFailure';
import { Loader } from '~/components/icons/Loader';
import { EmptyText } from '~/components/lists/EmptyText';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { ModelScene } from './ModelScene';
import { readIfc } from './readIfc';
import { words } from './words';

const CENTERED = { position: 'absolute', inset: 0, display: 'grid', placeItems: 'center' };

/** Leaves free what there is of the model. */
const NOTE = { position: 'absolute', inset: '16px 8px auto', width: 'fit-content', mx: 'auto', px: 2, py: 1 };

/** A building model in three dimensions. */
export function ModelViewer({ src }: { src: string }) {
  const place = useRef<HTMLDivElement>(null);
  const [state, setState] = useState<'loading' | 'failed' | 'empty' | 'incomplete' | 'whole'>('loading');
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    const opening = new AbortController();
    let scene: ModelScene | undefined;
    async function open(): Promise<void> {
      try {
        const { meshes, isComplete } = await readIfc(src, opening.signal);
        opening.signal.throwIfAborted();
        if (!meshes.length) return setState('empty');
        scene = new ModelScene(place.current!);
        scene.show(meshes);
        setState(isComplete ? 'whole' : 'incomplete');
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
      {state === 'loading' && (
        <Box sx={CENTERED}>
          <Loader isVisible />
        </Box>
      )}
      {state === 'failed' && (
        <Box sx={CENTERED}>
          <LoadFailure onRetry={retry} />
        </Box>
      )}
      {state === 'empty' && <EmptyText title={words.text('model.empty')} />}
      {state === 'incomplete' && (
        <Paper variant="outlined" sx={NOTE}>
          <Typography variant="body2">{words.text('model.incomplete')}</Typography>
        </Paper>
      )}
    </Box>
  );
}
