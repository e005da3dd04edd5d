const LOCAL_PART = '[\\w\\u0410-\\u044fЁё.+-]+';
const LABEL = '[\\w\\u0410-\\u044fЁё-]+';
const EMAIL = new RegExp(`${LOCAL_PART}@${LABEL}(\\.${LABEL}){1,5}$`);

export const Validate = {
  /** Whether a text ends in an e-mail address: what stands before it does not matter. */
  testEmail: (text: string): boolean => EMAIL.test(text),
};
