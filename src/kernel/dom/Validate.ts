const LOCAL_PART = '[\\w\\u0410-\\u044fЁё.+-]+';
const LABEL = '[\\w\\u0410-\\u044fЁё-]+';
const EMAIL = new RegExp(`${LOCAL_PART}@${LABEL}(\\.${LABEL}){1,5}$`);
const ONLY_EMAIL = new RegExp(`^${EMAIL.source}`);
const PHONE = /^([8+][- ]?)?(\(?\d{3}\)?[- ]?)?[\d\- ]{7,10}$/;
const NAME = /^[a-zа-яё\s.-]+$/i;
const SHORTEST_PASSWORD = 6;

type Rule = (text: string) => boolean;

/** Whether a text ends in an e-mail address. Anything before it is ignored. */
const testEmail: Rule = (text) => EMAIL.test(text);
const isPassword: Rule = (text) => text.trim().length >= SHORTEST_PASSWORD;

const BY_CLASS: readonly [className: string, rule: Rule][] = [
  ['validate-pwd', isPassword],
  ['get-phone', (text) => PHONE.test(text.trim())],
  ['validate-name', (text) => NAME.test(text.trim())],
];
const BY_TYPE: Readonly<Record<string, Rule>> = { email: testEmail, password: isPassword };

const ruleOfClass = ({ classList }: Element) => BY_CLASS.find(([name]) => classList.contains(name))?.[1];
const ruleOfType = ({ type }: HTMLInputElement) => BY_TYPE[type] ?? ((text) => text.trim() !== '');
const takesPart = (field: Element) => field.matches('.check-validate') && field.checkVisibility();
const mark = (field: Element, isWrong: boolean) => field.parentElement?.classList.toggle('validation-error', isWrong);

/** Validates the visible fields with the class "check-validate" in older forms. */
export const Validate = {
  testEmail,
  /** Whether the whole text is an e-mail address. */
  isEmail: (text: string): boolean => ONLY_EMAIL.test(text),

  /** Checks all fields of a form and marks the wrong ones. */
  isValid(container: Element): boolean {
    const fields = [...container.querySelectorAll<HTMLInputElement>('.check-validate')].filter(takesPart);
    const wrong = fields.filter((field) => {
      const ownRule = ruleOfClass(field);
      const isWrong = !(ownRule ?? ruleOfType(field))(field.value);
      // A field without a class rule is unmarked by `bindContent`, while the user types.
      if (ownRule || isWrong) mark(field, isWrong);
      return isWrong;
    });
    return !wrong.length;
  },

  /** Checks each field while the user types and when it loses the focus. */
  bindContent(container: Element): void {
    const check = ({ target }: Event) => {
      if (!(target instanceof HTMLInputElement) || !takesPart(target)) return;
      const rule = target.classList.contains('validate-pwd') ? isPassword : ruleOfType(target);
      mark(target, !rule(target.value));
    };
    container.addEventListener('focusout', check);
    container.addEventListener('keyup', check);
  },
};
