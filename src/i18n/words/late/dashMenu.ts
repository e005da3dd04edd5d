import type { Words } from '../../Words';

/** The side menu. */
export const dashMenu: Words = {
  'dash-menu': {
    projects: ['Проекты', 'Projects'],
    favorite: ['Избранное', 'Favorites'],
    notify: ['Уведомления', 'Notifications'],
    search: ['Поиск', 'Search'],
    admin: ['Администрирование', 'Administration'],
    settings: ['Настройки', 'Settings'],
    user: ['Профиль', 'Profile'],
    msproject: ['MS Project', 'MS Project'],
    control: ['Контроль', 'Control'],
    help: ['Помощь', 'Help'],
    reports: ['Документооборот', 'Document Management'],
    schedule: ['Заявки', 'Schedule'],
    checkboard: ['Шахматки', 'Checkboard'],
    checklists: ['Чеклисты', 'Checklists'],
    formInstance: ['Формы', 'Forms'],
    view: ['Представления', 'Views'],
  },
};
