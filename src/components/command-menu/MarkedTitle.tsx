import Typography from '@mui/material/Typography';

interface Props {
  /** Raw text in which "<mark>" and "</mark>" enclose what a search has found. No other tag means anything. */
  title: string;
  hasSearchValue?: boolean;
}

export const MarkedTitle = ({ title, hasSearchValue }: Props) => (
  <Typography
    variant="subtitle1"
    component="span"
    noWrap
    color={hasSearchValue ? 'textSecondary' : undefined}
    sx={{
      fontWeight: hasSearchValue ? 400 : undefined,
      mark: { background: 'none', color: 'text.primary', fontWeight: 600 },
    }}
  >
    {title.split(/<mark>(.*?)<\/mark>/s).map((piece, place) => (place % 2 ? <mark key={place}>{piece}</mark> : piece))}
  </Typography>
);
