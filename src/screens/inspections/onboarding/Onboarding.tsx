import { lazy, Suspense, useState } from 'react';
import { AppConfig } from '~/kernel/config/AppConfig';
import { OnlineCheck } from '~/server/session/OnlineCheck';

const OnboardingInspectionRequestDialog = lazy(async () => ({
  default: (await import('./OnboardingInspectionRequestDialog')).OnboardingInspectionRequestDialog,
}));

/** Stored without the prefix and the wrapping of `localStore`. */
const IS_OPEN_KEY = 'isOpenOnboardingSchedule';

/** The instructional films, until the user has closed them once. Without a network they wait for another visit. */
export function Onboarding() {
  const { schedule } = AppConfig.onboarding ?? {};
  const [isOpen, setIsOpen] = useState(() => OnlineCheck.isOnline() && localStorage.getItem(IS_OPEN_KEY) !== 'false');
  const [isWanted] = useState(isOpen);
  const close = () => {
    localStorage.setItem(IS_OPEN_KEY, 'false');
    setIsOpen(false);
  };
  if (!schedule || !isWanted) return null;
  return (
    <Suspense>
      <OnboardingInspectionRequestDialog isOpen={isOpen} onClose={close} data={schedule} />
    </Suspense>
  );
}
