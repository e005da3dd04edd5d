/** The forms of a noun after 1, after 2 to 4 and after 5 and more. */
export interface NounForms {
  nom: string;
  gen: string;
  plu: string;
}

const FORM: Partial<Record<Intl.LDMLPluralRule, keyof NounForms>> = { one: 'nom', few: 'gen', many: 'plu' };
const rules = new Intl.PluralRules('ru');

/** Picks the form that follows a count, by the Russian rule in every language. */
export const pluralForm = (count: number, forms: NounForms): string => forms[FORM[rules.select(count)] ?? 'gen'];
