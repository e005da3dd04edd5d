export const LoginPanes = {
  SUBNET_LOGIN: 'organisation',
  LOGIN: 'login',
  FORGOT_PASSWORD: 'forgot password',
  RESET_PASSWORD: 'reset password',
  ERROR: 'error',
  SUBNET_ERROR: 'organisation not found',
} as const;

export type LoginPane = (typeof LoginPanes)[keyof typeof LoginPanes];
