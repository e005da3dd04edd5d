import type { FieldTemplateProps } from '@rjsf/utils';
import { HAS_ERROR } from './HAS_ERROR';

/** The widgets draw their own labels and messages. */
export const FieldTemplate = ({ hidden, rawErrors, children }: FieldTemplateProps) =>
  hidden ? null : <div className={rawErrors?.length ? HAS_ERROR : undefined}>{children}</div>;
