import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { contractorPolicies, inspectorPolicies, siteManagerPolicies, workerPolicies } from './policies.ts';

const organization = (key: string, name: string, fields: object): Item => ({
  id: idOf(`organization ${key}`),
  type: 'organization',
  ancestry: '/',
  name,
  individual: false,
  ...fields,
});

export const organizations = [
  organization('stroygrad', 'СтройГрад', {
    legalName: 'ООО «СтройГрад»',
    description: 'Генеральный подрядчик',
    legalAddress: '190000, г. Приозёрск, Набережная ул., 12',
    delegateName: 'Соколова А. В.',
    delegatePosition: 'Генеральный директор',
    inn: '7800000011',
    kpp: '780001001',
    code: 'СГ',
    streetAddress: '190000, г. Приозёрск, Набережная ул., 12, офис 305',
    currentAcc: '40700000000000000011',
    corrAcc: '30100000000000000001',
    bic: '040000001',
    phone: '+7 000 000-00-01',
    isMain: true,
  }),
  organization('monolit', 'Монолит-Сервис', {
    legalName: 'ООО «Монолит-Сервис»',
    description: 'Монолитные и отделочные работы',
    code: 'МС',
    legalAddress: '190000, г. Приозёрск, Заводская ул., 3',
    streetAddress: '190000, г. Приозёрск, Заводская ул., 3, корп. 2',
    inn: '7800000022',
    kpp: '780002001',
    currentAcc: '40700000000000000022',
    corrAcc: '30100000000000000001',
    bic: '040000001',
    phone: '+7 000 000-00-02',
    odataId: 'c0ffee00-0000-4000-8000-000000000022',
  }),
  organization('northquay', 'North Quay Electrical', {
    legalName: 'North Quay Electrical Ltd',
    description: 'Electrical and low-voltage works',
    code: 'NQE',
    legalAddress: '14 Dock Street',
    streetAddress: '14 Dock Street, Unit 6',
    phone: '+44 0000 000003',
  }),
  organization('teplo', 'Тепло & Воздух', {
    legalName: 'ООО «Тепло & Воздух»',
    description: 'Отопление, вентиляция, кондиционирование',
    code: 'ТВ',
    legalAddress: '190000, г. Приозёрск, Сосновая ул., 18',
    streetAddress: '190000, г. Приозёрск, Сосновая ул., 18',
    inn: '7800000044',
    phone: '+7 000 000-00-04',
  }),
];

/** The key is the part of the e-mail address before "@". */
const person = (
  email: string,
  name: string,
  organizationIndex: number,
  position: string,
  fields: object = {},
): Item => {
  const { id, name: organizationName } = organizations[organizationIndex]!;
  const initials = name.replace(/(\S)\S* (\S).*/, '$1$2');
  return {
    id: idOf(email),
    type: 'user',
    email,
    name,
    organization: organizationName,
    organizationId: id,
    position,
    nameForReport: name.replace(/^(\S)\S* (.*)/, '$2 $1.'),
    positionForReport: position,
    avatar: `avatars/${initials}`,
    isLocked: false,
    lang: /[а-я]/i.test(name) ? 'ru' : 'en',
    registerDate: Date.UTC(2023, 8, 4),
    settings: { emailNotify: true, geolocation: true, notifyType: 'important', pushNotify: true, tfaType: 'email' },
    ...fields,
  };
};

type Colleague = [email: string, name: string, organizationIndex: number, position: string, fields?: object];

/** People on the site who have no account of their own in the sample. */
const site: Colleague[] = [
  ['belova@stroygrad.example', 'Ольга Белова', 0, 'Инженер ПТО', { phone: '+7 000 000-01-11' }],
  ['gromov@stroygrad.example', 'Сергей Громов', 0, 'Главный инженер', { phone: '+7 000 000-01-12' }],
  ['zaytseva@stroygrad.example', 'Елена Зайцева', 0, 'Специалист по охране труда', { phone: '+7 000 000-01-13' }],
  ['ilyin@stroygrad.example', 'Павел Ильин', 0, 'Геодезист', { avatar: '' }],
  ['koroleva@stroygrad.example', 'Дарья Королёва', 0, 'Архитектор', { phone: '+7 000 000-01-15' }],
  ['lapin@stroygrad.example', 'Николай Лапин', 0, 'Конструктор', {}],
  ['morozova@stroygrad.example', 'Ирина Морозова', 0, 'Сметчик', { archivedDate: Date.UTC(2025, 3, 18) }],
  ['volkov@monolit.example', 'Андрей Волков', 1, 'Мастер бетонных работ', { phone: '+7 000 000-02-11' }],
  ['egorov@monolit.example', 'Дмитрий Егоров', 1, 'Арматурщик', { avatar: '' }],
  ['zhukov@monolit.example', 'Роман Жуков', 1, 'Бригадир отделочников', { phone: '+7 000 000-02-13' }],
  ['nikitin@monolit.example', 'Артём Никитин', 1, 'Крановщик', { phone: '+7 000 000-02-14', avatar: '' }],
  ['osipova@monolit.example', 'Наталья Осипова', 1, 'Лаборант', {}],
  ['popov@monolit.example', 'Фёдор Попов', 1, 'Стропальщик', { archivedDate: Date.UTC(2025, 6, 2), avatar: '' }],
  ['brooks@northquay.example', 'Daniel Brooks', 2, 'Electrician', { phone: '+44 0000 000311' }],
  ['evans@northquay.example', 'Megan Evans', 2, 'Fire alarm engineer', { phone: '+44 0000 000312' }],
  ['hughes@northquay.example', 'Owen Hughes', 2, 'Cable puller', { avatar: '' }],
  ['patel@northquay.example', 'Anil Patel', 2, 'Commissioning engineer', { phone: '+44 0000 000314' }],
  ['alekseev@teplo.example', 'Михаил Алексеев', 3, 'Начальник монтажа', { phone: '+7 000 000-04-11' }],
  ['vlasova@teplo.example', 'Вера Власова', 3, 'Проектировщик ОВиК', { phone: '+7 000 000-04-12' }],
  ['denisov@teplo.example', 'Кирилл Денисов', 3, 'Монтажник', { avatar: '' }],
  ['rybakov@teplo.example', 'Тимур Рыбаков', 3, 'Монтажник', {}],
  ['savina@teplo.example', 'Юлия Савина', 3, 'Инженер-наладчик', { phone: '+7 000 000-04-15' }],
  ['tarasov@teplo.example', 'Глеб Тарасов', 3, 'Сварщик', { phone: '+7 000 000-04-16', avatar: '' }],
];

export const users = [
  person('admin@stroygrad.example', 'Анна Соколова', 0, 'Администратор системы'),
  person('orlova@stroygrad.example', 'Марина Орлова', 0, 'Начальник участка', { phone: '+7 000 000-01-02' }),
  person('petrov@monolit.example', 'Игорь Петров', 1, 'Прораб', { phone: '+7 000 000-02-01' }),
  person('clarke@inspect.example', 'James Clarke', 0, 'Building inspector'),
  person('guest@stroygrad.example', 'Олег Смирнов', 0, 'Кладовщик', { avatar: '' }),
  person('nair@northquay.example', 'Priya Nair', 2, 'Electrical supervisor'),
  person('kuznetsov@monolit.example', 'Виктор Кузнецов', 1, 'Мастер', { archivedDate: Date.UTC(2024, 10, 29) }),
  ...site.map(([email, name, organizationIndex, position, fields]) =>
    person(email, name, organizationIndex, position, fields),
  ),
];

const role = (key: string, name: string, policy: string[]): Item => ({
  id: idOf(`role ${key}`),
  type: 'role',
  name,
  policy,
});

export const roles = [
  role('managers', 'Руководство участка', siteManagerPolicies),
  role('contractors', 'Подрядчики', contractorPolicies),
  role('inspectors', 'Inspectors', inspectorPolicies),
  role('workers', 'Мастера и рабочие', workerPolicies),
  role('designers', 'Авторский надзор', workerPolicies),
  role('safety', 'Охрана труда', workerPolicies),
];
