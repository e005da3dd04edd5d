// Runs before the app: the cover of the start already shows the pictures of the browser's language.
document.documentElement.lang = navigator.language.slice(0, 2).toLowerCase();
document.body.classList.replace('kv-lang-en', 'kv-lang-' + document.documentElement.lang);

/** A browser that blocks all cookies forbids the storage too, and then no module of the app can start. */
function hasStorage() {
  try {
    return Boolean(localStorage && sessionStorage);
  } catch {
    return false;
  }
}

if (!hasStorage()) {
  addEventListener('DOMContentLoaded', () => {
    document.querySelector('.kv-loading-progress').remove();
    document.querySelector('.kv-loading-text').textContent =
      document.documentElement.lang === 'ru'
        ? 'Разрешите этому сайту cookie и хранение данных в настройках браузера и обновите страницу.'
        : "Allow cookies and stored data for this site in the browser's settings, then reload the page.";
  });
}
