import type { FieldTemplateProps } from '@rjsf/utils';
import { HAS_ERROR } from './HAS_ERROR';

/** The widgets draw their own labels and messages. A group has none of its own. */
export const FieldTemplate = ({ hidden, rawErrors, schema, children }: FieldTemplateProps) =>
  hidden ? null : <div className={rawErrors?.length && !schema.properties ? HAS_ERROR : undefined}>{children}</div>;
