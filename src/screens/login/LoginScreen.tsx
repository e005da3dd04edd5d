import Box from '@mui/material/Box';
import Paper from '@mui/material/Paper';
import { observer } from 'mobx-react-lite';
import { type ComponentType, useEffect, useRef } from 'react';
import { withTranslate } from '~/i18n/withTranslate';
import { Loader } from '~/components/icons/Loader';
import { ADDITIONAL_COLOR } from '~/components/theme/colors/ADDITIONAL_COLOR';
import { installFont } from '~/components/theme/installFont';
import { withTabletOrWider } from '~/components/theme/sizes/withTabletOrWider';
import { ForgotPasswordPane } from './ForgotPasswordPane';
import { LoginBackButton } from './LoginBackButton';
import { LoginErrorPane } from './LoginErrorPane';
import { LoginFormPane } from './LoginFormPane';
import { type LoginPane, LoginPanes } from './LoginPanes';
import type { PaneProps } from './PaneProps';
import { ResetPasswordPane } from './ResetPasswordPane';
import { SubnetErrorPane } from './SubnetErrorPane';
import { SubnetLoginPane } from './SubnetLoginPane';

const PANES: Readonly<Record<LoginPane, ComponentType<PaneProps>>> = {
  [LoginPanes.SUBNET_LOGIN]: SubnetLoginPane,
  [LoginPanes.LOGIN]: LoginFormPane,
  [LoginPanes.FORGOT_PASSWORD]: ForgotPasswordPane,
  [LoginPanes.RESET_PASSWORD]: ResetPasswordPane,
  [LoginPanes.ERROR]: LoginErrorPane,
  [LoginPanes.SUBNET_ERROR]: SubnetErrorPane,
};

const BackButton = observer(({ model, translate }: PaneProps) => {
  if (model.canGoBack) {
    return <LoginBackButton title="login.backButton" onClick={() => model.goBack()} translate={translate} />;
  }
  if (model.currentPane !== LoginPanes.LOGIN || !globalThis.phoneBridge) return null;
  return <LoginBackButton title="login.exitButton" onClick={() => model.goOut()} translate={translate} />;
});

function Screen({ model, translate, isTabletOrWider }: PaneProps & { isTabletOrWider?: boolean }) {
  // After the form is drawn, so that the typeface does not compete with the first download.
  useEffect(installFont, []);
  const { currentPane } = model;
  const main = useRef<HTMLDivElement>(null);
  const lastPane = useRef(currentPane);
  useEffect(() => {
    // The button that has changed the pane is gone, and the focus with it. At the start a phone's keyboard stays
    // closed.
    if (lastPane.current !== currentPane) main.current?.querySelector<HTMLElement>('input, button')?.focus();
    lastPane.current = currentPane;
  }, [currentPane]);
  const Pane = PANES[currentPane];
  return (
    <Box
      sx={{
        position: 'relative',
        display: 'flex',
        minHeight: '100dvh',
        px: 3,
        py: 10,
        bgcolor: isTabletOrWider ? ADDITIONAL_COLOR.background : 'background.paper',
      }}
    >
      <BackButton model={model} translate={translate} />
      <Paper
        ref={main}
        elevation={0}
        sx={{ m: 'auto', width: '100%', maxWidth: 460, p: isTabletOrWider ? 5 : 0, textAlign: 'center' }}
      >
        <Pane model={model} translate={translate} />
      </Paper>
      <Loader isVisible={model.isLoading} isFullPage />
    </Box>
  );
}

/** The card with the pane that the model shows. */
export const LoginScreen = withTranslate(withTabletOrWider(observer(Screen)));
