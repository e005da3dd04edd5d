import { notify } from '../ports/notify';

const MIN_LENGTH = 8;
const MAX_LENGTH = 32;
const CATEGORIES = [/\d/, /[a-zа-я]/, /[A-ZА-Я]/, /[^\wА-я]/];

export const PasswordCheck = {
  /** Returns whether a new password is strong enough, and shows a notice if not. '' passes: it means "no change". */
  check(password: string, showNotice: (variant: 'error', key: string) => void = notify): boolean {
    if (!password) return true;
    if (password.length < MIN_LENGTH || password.length > MAX_LENGTH) {
      showNotice('error', 'password.error.wrong-length');
      return false;
    }
    if (CATEGORIES.every((category) => category.test(password))) return true;
    showNotice('error', 'password.error.not-matching-categories');
    return false;
  },
};
