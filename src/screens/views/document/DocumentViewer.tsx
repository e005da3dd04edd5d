import { lazy, Suspense } from 'react';
import { toOfficeViewerUrl } from '~/kernel/device/outside/openOfficeFile';
import { decodeEscapes } from '~/kernel/text/decodeEscapes';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { DocumentViewerKind, getDocumentViewerKind } from './DocumentViewerKind';

const ImageViewer = lazy(async () => ({ default: (await import('./ImageViewer')).ImageViewer }));
const ModelViewer = lazy(async () => ({ default: (await import('./ModelViewer')).ModelViewer }));

/** Previews a file by its address. */
export function DocumentViewer({ src }: { src: string }) {
  const kind = getDocumentViewerKind(src);
  if (kind === DocumentViewerKind.DOCUMENT) {
    return (
      <iframe
        src={toOfficeViewerUrl(src, { embedded: 'true' })}
        title={decodeEscapes(src.slice(src.lastIndexOf('/') + 1))}
        style={{ display: 'block', width: '100%', height: '100%', border: 0 }}
      />
    );
  }
  // Made anew for each file, so that nothing of the former one is left.
  return (
    <Suspense fallback={<SkeletonRows />}>
      {kind === DocumentViewerKind.IMAGE && <ImageViewer key={src} src={src} />}
      {kind === DocumentViewerKind.MODEL && <ModelViewer key={src} src={src} />}
    </Suspense>
  );
}
