const listOf = (words: string): string[] => words.split(' ');

const englishMonths = listOf('January February March April May June July August September October November December');
const hebrewMonths = listOf('ינואר פברואר מרץ אפריל מאי יוני יולי אוגוסט ספטמבר אוקטובר נובמבר דצמבר');

/** Names of months (from January) and week days (from Sunday); "month-f" is the form that follows a day number. */
export const dateWords = {
  en: {
    'short-month': listOf('jan feb mar apr may jun jul aug sep oct nov dec'),
    week: listOf('sunday monday tuesday wednesday thursday friday saturday'),
    'month-f': englishMonths,
    month: englishMonths,
  },
  ru: {
    'short-month': listOf('янв фев мар апр май июн июл авг сен окт ноя дек'),
    week: listOf('воскресенье понедельник вторник среда четверг пятница суббота'),
    'month-f': listOf('Января Февраля Марта Апреля Мая Июня Июля Августа Сентября Октября Ноября Декабря'),
    month: listOf('Январь Февраль Март Апрель Май Июнь Июль Август Сентябрь Октябрь Ноябрь Декабрь'),
  },
  he: {
    'short-month': hebrewMonths,
    week: ['יום ראשון', 'יום שני', 'יום שלישי', 'יום רביעי', 'יום חמישי', 'יום שישי', 'יום שבת'],
    'month-f': hebrewMonths,
    month: hebrewMonths,
  },
};
