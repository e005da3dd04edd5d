/*
 * Lists a few actions with a yes or no for the current user, and adds the role editor for those
 * who may change the rights of roles. The answers are reduced to one string of allowed actions,
 * which React compares after each change of rights; an unchanged string needs no new render.
 */
import { useSyncExternalStore } from 'react';
import { Acl } from '~/access/Acl';
import { onRightsChanged } from '~/access/onRightsChanged';
import type { Right } from '~/vocabulary/Right';
import { t } from '../t';
import { Roles } from './Roles';
import '../gallery.css';
import './rights.css';

/**
 * `group.permission.update` has to stay in this list: the check that shows `Roles` runs during
 * rendering, and a change of the joined text is what brings a new render.
 */
const ACTIONS: readonly [action: Right, title: [russian: string, english: string]][] = [
  ['project.create', ['Создавать проекты', 'Create projects']],
  ['org.read', ['Видеть организации', 'See organisations']],
  ['contract.read', ['Видеть договоры', 'See contracts']],
  ['category.read', ['Видеть категории', 'See categories']],
  ['category.create', ['Добавлять категории', 'Add categories']],
  ['user.add', ['Приглашать людей', 'Invite people']],
  ['group.permission.update', ['Менять права ролей', 'Change the rights of roles']],
];

/** What the user may do outside of projects, from one moment to the next. */
export function RightsSection() {
  // A text, which stays the same as long as the answers do.
  const allowed = useSyncExternalStore(onRightsChanged, () =>
    ACTIONS.map(([action]) => action)
      .filter((action) => Acl.hasAccessByPersonalPermission(action))
      .join(),
  );

  return (
    <div className="gallery rights">
      <header>
        <h1>{t('Мои права', 'My rights')}</h1>
      </header>
      <section>
        <ul>
          {ACTIONS.map(([action, title]) => {
            // Splitting first compares whole names, not parts of them. When nothing is allowed,
            // the split gives one empty text, which matches no action.
            const isAllowed = allowed.split(',').includes(action);
            return (
              <li key={action} data-allowed={isAllowed}>
                {t(...title)}
                <strong>{isAllowed ? t('да', 'yes') : t('нет', 'no')}</strong>
              </li>
            );
          })}
        </ul>
      </section>
      {Acl.hasAccessByPersonalPermission('group.permission.update') && <Roles />}
    </div>
  );
}
