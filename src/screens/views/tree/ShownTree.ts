import { createContext } from 'react';
import type { TreeViewPresenter } from './TreeViewPresenter';

/** The tree that the nodes belong to: the library makes them, and passes on nothing but their ids. */
export const ShownTree = createContext<TreeViewPresenter | undefined>(undefined);
