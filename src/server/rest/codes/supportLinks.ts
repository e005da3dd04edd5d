import { supportContact } from '~/kernel/config/supportContact';
import { escapeHtml } from '~/kernel/text/escapeHtml';

/** The support's telephone number and e-mail address as links of a notice. */
export function supportLinks(language: string): { phone: string; email: string } {
  const { phone, email } = supportContact(language);
  return {
    phone: `<a href="tel:${escapeHtml(phone)}">${escapeHtml(phone)}</a>`,
    email: `<a href="mailto:${escapeHtml(email)}" target="_system">${escapeHtml(email)}</a>`,
  };
}
