import type { Words } from '../../Words';

export const help: Words = {
  help: {
    title: ['Помощь', 'Help'],
    knowledgeBase: ['База знаний', 'Knowledge base'],
    manual: ['Руководство пользователя', "User's guide"],
    troubleshooting: ['Решение проблем', 'Troubleshooting'],
    videoLessons: ['Видеоуроки', 'Video tutorials'],
    support: ['Поддержка', 'Support'],
    aboutUs: ['О нас', 'About us'],
    rateUs: ['Оценить приложение', 'Rate us'],
  },
};
