import { lazy, Suspense, useState } from 'react';
import { AppConfig } from '~/kernel/config/AppConfig';
import { localStore } from '~/kernel/storage/localStore';
import { OnlineCheck } from '~/server/session/OnlineCheck';

const OnboardingInspectionRequestDialog = lazy(async () => ({
  default: (await import('./OnboardingInspectionRequestDialog')).OnboardingInspectionRequestDialog,
}));

const IS_OPEN_KEY = 'isOpenOnboardingSchedule';

/** The instructional films, until the user has closed them once. Without a network they wait for another visit. */
export function Onboarding() {
  const { schedule } = AppConfig.onboarding ?? {};
  const [isOpen, setIsOpen] = useState(() => OnlineCheck.isOnline() && (localStore<boolean>(IS_OPEN_KEY) ?? true));
  const [isWanted] = useState(isOpen);
  const close = () => {
    localStore(IS_OPEN_KEY, false);
    setIsOpen(false);
  };
  if (!schedule || !isWanted) return null;
  return (
    <Suspense>
      <OnboardingInspectionRequestDialog isOpen={isOpen} onClose={close} data={schedule} />
    </Suspense>
  );
}
