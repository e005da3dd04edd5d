/** The classes with which a tab draws its own title, divider and content where `DialogWithSplitter` would. */
export const defaultClassName = {
  dialogTitle: 'dialog-splitter-title',
  dividerTitle: 'dialog-splitter-divider',
  dialogContent: 'dialog-splitter-content',
} as const;

export type FrameClassNames = typeof defaultClassName;
