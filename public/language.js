// Runs before the app: the cover of the start already shows the pictures of the user's language.
(function () {
  var language = navigator.language.slice(0, 2).toLowerCase();
  var classes = document.body.classList;
  classes.remove('kv-lang-' + (language === 'ru' ? 'ru' : 'en'));
  classes.add('kv-lang-' + language);
})();
