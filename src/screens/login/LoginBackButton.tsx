import ArrowBack from '@mui/icons-material/ArrowBack';
import Button from '@mui/material/Button';
import type { WithTranslate } from '~/i18n/withTranslate';

interface Props extends WithTranslate {
  title: string;
  onClick: () => void;
}

export const LoginBackButton = ({ title, onClick, translate }: Props) => (
  <Button startIcon={<ArrowBack />} onClick={onClick} sx={{ position: 'absolute', top: 16, left: 16 }}>
    {translate(title)}
  </Button>
);
