/*
 * Draws a block of checkboxes for each role and sends a changed list of rights when one is
 * clicked. The boxes show the stored role, not the click, so a refused change leaves the tick
 * where it was. Until the roles are read, nothing is drawn.
 */
import { showFailure } from '~/server/rest/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Role } from '~/entities/role/Role';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { useItems } from '../entities/useItems';
import { t } from '../t';

const POLICIES: readonly [PolicyType, title: [russian: string, english: string]][] = [
  [PolicyType.project_read, ['Видеть объекты', 'See projects']],
  [PolicyType.project_update, ['Менять объекты', 'Change projects']],
  [PolicyType.ancestry_update, ['Перемещать', 'Move']],
  [PolicyType.task_update, ['Менять замечания', 'Change issues']],
];

/**
 * Sends the full new list, so rights without a checkbox here are kept. With `[a, b]`, toggling `b`
 * sends `[a]` and toggling `c` sends `[a, b, c]`. The role itself is not altered.
 */
function toggle({ id, policy }: Role, right: PolicyType): void {
  const rights = policy.includes(right) ? policy.filter((each) => each !== right) : [...policy, right];
  DomainContextProvider.controllerByType(ObjectType.PERMISSION).updateRolePermissions(id, rights).catch(showFailure);
}

/** A tick moves when the server's event has come. */
export function Roles() {
  const roles = useItems({ type: ObjectType.ROLE }) as readonly Role[] | undefined;

  return roles?.map((role) => (
    <section key={role.id} aria-label={role.name}>
      <h2>{role.name}</h2>
      <div className="policies">
        {POLICIES.map(([right, title]) => (
          <label key={right}>
            <input type="checkbox" checked={role.policy.includes(right)} onChange={() => toggle(role, right)} />
            {t(...title)}
          </label>
        ))}
      </div>
    </section>
  ));
}
