import { AppConfig } from './AppConfig';

/** How users reach the support. The address and the site are those of the user's language. */
export function supportContact(language: string): { phone: string; email: string; siteUrl: string } {
  const { phone = '', email = '', ruTitle, enTitle } = AppConfig.techSupport;
  const [title, ending] = language === 'ru' ? [ruTitle, '.ru'] : [enTitle, '.com'];
  const siteUrl = title ? title + ending : '';
  return { phone, email: email && email + siteUrl, siteUrl };
}
