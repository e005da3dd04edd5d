/*
 * Shows fields whose choices are read from the server, once the user has logged in. The render
 * passes through three stages: a hint to log in, nothing while reading, then the fields. The users
 * and the project are read together and stored in one state, so the fields never appear with half
 * of the data.
 */
import Typography from '@mui/material/Typography';
import { useEffect, useState } from 'react';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { User } from '~/entities/user/User';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { t } from '../t';
import { CategoriesField } from './CategoriesField';
import { Columns } from './Columns';
import { UsersField } from './UsersField';

interface Site {
  users: User[];
  /**
   * Missing when no project bears the name looked for; the users' field is drawn even so, with
   * projectId undefined.
   */
  projectId?: string;
}

async function readSite(): Promise<Site> {
  // Must come before the queries, which rely on the contexts having started.
  await awaitStartContexts();
  const users = await DomainContextProvider.queryByType(ObjectType.USER).getAll();
  const projects = await DomainContextProvider.queryByType(ObjectType.PROJECT).getAll();
  // Matches the name exactly and takes the first hit.
  return { users, projectId: projects.find(({ name }) => name === 'Корпус 1')?.id };
}

/** Fields whose choices come from the server. */
export function ServerFields() {
  const [site, setSite] = useState<Site>();
  const isLoggedIn = CurrentUser.isLoggedIn();
  useEffect(() => {
    // The guard keeps the queries from being sent while logged out. As isLoggedIn is a dependency,
    // a render after login starts the read.
    if (isLoggedIn) void readSite().then(setSite);
  }, [isLoggedIn]);

  if (!isLoggedIn) return <Typography>{t('Войдите, чтобы увидеть их.', 'Log in to see them.')}</Typography>;
  // Waiting here means that UsersField mounts with the full list of users instead of an empty one.
  if (!site) return null;
  return (
    <Columns>
      <CategoriesField />
      <UsersField
        users={site.users}
        label={t('Рассылка по корпусу 1', 'Mailing list of house 1')}
        isMultiSelect
        presenterInitProps={{
          policyType: PolicyType.task_allowMailing,
          projectId: site.projectId,
          needUpdateOrganization: true,
        }}
      />
    </Columns>
  );
}
