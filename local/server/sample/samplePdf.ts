import { draftSheet } from '../../sheets/draftSheet.ts';
import { makePdf } from '../../sheets/makePdf.ts';

let made: Buffer<ArrayBuffer> | undefined;

/** A floor plan, for files that nobody has uploaded. */
export const samplePdf = (): Buffer<ArrayBuffer> => (made ??= makePdf(draftSheet('offices', 'Floor plan')));
