import { GREY_COLOR_HUES } from '~/components/theme/colors/GREY_COLOR_HUES';

const CARDS = [
  { x: 0, y: 0 },
  { x: 49, y: 40 },
];

/** Two messages that overlap. */
export const EmptyFeedIcon = () => (
  <svg width="289" height="88" viewBox="0 0 289 88" aria-hidden="true" style={{ maxWidth: '100%' }}>
    {CARDS.map(({ x, y }) => (
      <g key={x} transform={`translate(${x} ${y})`}>
        <rect x="0.5" y="0.5" width="239" height="47" rx="8" fill="var(--white)" stroke={GREY_COLOR_HUES[300]} />
        <circle cx="24" cy="24" r="12" fill={GREY_COLOR_HUES[200]} />
        <rect x="48" y="18" width="160" height="12" rx="6" fill={GREY_COLOR_HUES[200]} />
      </g>
    ))}
  </svg>
);
