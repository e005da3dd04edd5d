import type { PageId } from './PageId';

/** The id of a page that only a test or the gallery has. The linter keeps this file from the app. */
export const samplePageId = (name: string): PageId => name as PageId;
