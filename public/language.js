// Runs before the app: the cover of the start already shows the pictures of the browser's language.
document.documentElement.lang = navigator.language.slice(0, 2).toLowerCase();
document.body.classList.replace('kv-lang-en', 'kv-lang-' + document.documentElement.lang);
