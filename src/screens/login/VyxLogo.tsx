import type { ImgHTMLAttributes } from 'react';

/** The operator's own logo. */
export const VyxLogo = (props: ImgHTMLAttributes<HTMLImageElement>) => <img src="/mark.svg" alt="" {...props} />;
