import { OnlineCheck } from '~/server/session/OnlineCheck';
import type { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { PlanBGLoader } from './PlanBGLoader';

/** A phone that has gone offline while a new version was being made has the former one, perhaps for the whole day. */
export const canOpenPlan = ({ id, status }: Pick<Plan, 'id' | 'status'>): boolean =>
  status === PlanStatus.NORMAL || (!OnlineCheck.isOnline() && PlanBGLoader.getPlanState(id) === 'on-device');
