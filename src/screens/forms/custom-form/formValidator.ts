import { ErrorSchemaBuilder, type ValidatorType } from '@rjsf/utils';
import { findErrors, type FormError, isValid } from './findErrors';

/** The errors as the renderer takes them: a tree in the shape of the data. */
export function toErrorSchema(errors: readonly FormError[]) {
  const tree = new ErrorSchemaBuilder();
  for (const { path, message = '' } of errors) tree.addErrors(message, [...path]);
  return tree.ErrorSchema;
}

export const formValidator: ValidatorType = {
  isValid,
  rawValidation: (schema, data) => ({ errors: findErrors(schema, data) as never[] }),
  validateFormData(data, schema) {
    const errors = findErrors(schema, data);
    return { errors, errorSchema: toErrorSchema(errors) };
  },
};
