import type { CSSProperties } from 'react';

/** What a component passes on to its outer element. */
export interface Styled {
  className?: string;
  style?: CSSProperties;
}
