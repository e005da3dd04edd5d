import SvgIcon, { type SvgIconProps } from '@mui/material/SvgIcon';

export function CircleIcon(props: SvgIconProps) {
  return (
    <SvgIcon {...props}>
      <circle cx={12} cy={12} r={8} fill="black" fillOpacity={0.1} />
      <circle cx={12} cy={12} r={9} fill="none" stroke="black" strokeOpacity={0.56} strokeWidth={2} />
    </SvgIcon>
  );
}
