import type { VIEW_FILTER_TYPE } from './VIEW_FILTER_TYPE';

/** A filter that an organisation offers with a view. The user sets its value. */
export interface ViewFilterDefinition {
  type: (typeof VIEW_FILTER_TYPE)[keyof typeof VIEW_FILTER_TYPE];
  title?: string;
  icon?: string;
  placeholder?: string;
  /** What is sent to the server: values by their dotted paths. The first of them is the one that the user sets. */
  params: Readonly<Record<string, unknown>>;
  /** Paths. Of the chosen items, these values are sent instead of the ids. */
  fields?: readonly string[];
  /** The view that the items of a "view" filter are chosen from. */
  viewId?: string;
  multiple?: boolean;
  /** The filter stands beside the items instead of in the filter dialog. */
  inSidebar?: boolean;
}
