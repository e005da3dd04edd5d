/** A declaration or a comment may stand in front. Some networks send only the script that leads to their login page. */
const PAGE = /^\s*<(?:(?:script|meta|head|body)\b|(?:.{0,500}?<)?(?:!doctype html|html)\b)/is;

/**
 * Whether somebody else has answered in place of our servers: a public Wi-Fi sends its login page with status 200. Our
 * servers never send a page.
 */
export const isForeignPage = (body: unknown): boolean => typeof body === 'string' && PAGE.test(body);
