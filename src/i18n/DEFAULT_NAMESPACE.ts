/** The texts that all newer screens share. */
export const DEFAULT_NAMESPACE = 'common';
