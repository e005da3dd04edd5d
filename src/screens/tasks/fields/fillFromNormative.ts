import type { Normative } from '~/entities/normative/Normative';

/** The texts that a task takes over from a clause of a regulatory document. */
export function fillFromNormative(normative: Normative) {
  const { originalDocument } = normative;
  const title = normative.maskedTitle || normative.paragraph || '';
  const description = normative.maskedDescription || normative.description || '';
  return {
    title,
    description,
    docTitle: title,
    docDescription: description,
    docNumber: originalDocument.documentNumber || originalDocument.number || '',
    docURL: originalDocument.url || '',
    // Removes the content of the clause that was chosen before.
    docContent: '',
  };
}
