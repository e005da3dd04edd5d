import { RichTreeViewRoot } from '@mui/x-tree-view/RichTreeView';
import type { ComponentProps } from 'react';
import { TreeLevel } from './TreeLevel';

export const TreeRoot = ({ children, ...props }: ComponentProps<typeof RichTreeViewRoot>) => (
  <RichTreeViewRoot {...props}>
    <TreeLevel parentId={null}>{children}</TreeLevel>
  </RichTreeViewRoot>
);
