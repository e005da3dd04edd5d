import { cafmEngine } from '../engine/cafmFenPoint';
import { makeCafm } from './makeCafm';

/** The interface of the app's CAFM viewer, for its screens and for pages that embed it. */
export const cafm = makeCafm(cafmEngine);
