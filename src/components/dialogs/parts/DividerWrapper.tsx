import Divider from '@mui/material/Divider';
import type { ReactNode } from 'react';

interface Props {
  showDivider?: boolean;
  className?: string;
  children?: ReactNode;
}

export const DividerWrapper = ({ showDivider, className, children }: Props) => (
  <>
    {children}
    {showDivider && <Divider className={className} />}
  </>
);
