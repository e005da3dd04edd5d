import type { Item } from '../Item.ts';
import { idOf } from './idOf.ts';
import { contractorPolicies, inspectorPolicies, siteManagerPolicies } from './policies.ts';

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
    phone: '+7 000 000-00-01',
    isMain: true,
  }),
  organization('monolit', 'Монолит-Сервис', {
    legalName: 'ООО «Монолит-Сервис»',
    description: 'Монолитные и отделочные работы',
    inn: '7800000022',
    phone: '+7 000 000-00-02',
    odataId: 'c0ffee00-0000-4000-8000-000000000022',
  }),
  organization('northquay', 'North Quay Electrical', {
    legalName: 'North Quay Electrical Ltd',
    description: 'Electrical and low-voltage works',
    phone: '+44 0000 000003',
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

export const users = [
  person('admin@stroygrad.example', 'Анна Соколова', 0, 'Администратор системы'),
  person('orlova@stroygrad.example', 'Марина Орлова', 0, 'Начальник участка', { phone: '+7 000 000-01-02' }),
  person('petrov@monolit.example', 'Игорь Петров', 1, 'Прораб', { phone: '+7 000 000-02-01' }),
  person('clarke@inspect.example', 'James Clarke', 0, 'Building inspector'),
  person('guest@stroygrad.example', 'Олег Смирнов', 0, 'Кладовщик', { avatar: '' }),
  person('nair@northquay.example', 'Priya Nair', 2, 'Electrical supervisor'),
  person('kuznetsov@monolit.example', 'Виктор Кузнецов', 1, 'Мастер', { archivedDate: Date.UTC(2024, 10, 29) }),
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
];
