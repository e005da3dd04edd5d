import { defineConfig } from 'oxlint';

// Each room imports only from those before it; `boot` alone imports them all.
const rooms = [
  'vocabulary',
  'kernel',
  'i18n',
  'server',
  'data',
  'access',
  'entities',
  'offline-store',
  'page-framework',
  'components',
  'drawing-core',
  'viewer',
  'cafm-viewer',
  'screens',
  'templates',
  'boot',
];

const testHelpers = {
  group: ['**/*.testing', 'vitest', 'vitest/**'],
  message: 'Only tests and benchmarks may use this.',
};

const ambiguousWidth = {
  group: ['**/theme/sizes/withMediaQuery'],
  message: 'Its isWideScreen means 600 px, not the usual 960 px. Use withTabletOrWider or getScreenType.',
};

const kitDialogs = {
  group: ['Dialog', 'Drawer', 'Popover', 'SwipeableDrawer'].map((name) => `@mui/material/${name}`),
  allowTypeImports: true,
  message: 'Use that of components/root, which a step back closes.',
};

const markupSinks = ['innerHTML', 'outerHTML', 'insertAdjacentHTML', 'html'].map((property) => ({
  property,
  message: 'Set text, or use setMarkup, which takes only EscapedHtml.',
}));

const forbidImports = (files, patterns) => ({ files, rules: { 'no-restricted-imports': ['error', { patterns }] } });

export default defineConfig({
  options: { typeAware: true, denyWarnings: true },
  plugins: ['typescript', 'import', 'react'],
  ignorePatterns: ['dist/**'],
  rules: {
    'import/no-cycle': 'error',
    'import/no-default-export': 'error',
    'typescript/no-floating-promises': 'error',
    'typescript/no-explicit-any': 'error',
    'typescript/consistent-type-imports': 'error',
    // Takes every loading of data for a loop.
    'react/set-state-in-effect': 'off',
  },
  overrides: [
    { files: ['*.config.*'], rules: { 'import/no-default-export': 'off' } },
    { files: ['src/**'], rules: { 'no-restricted-properties': ['error', ...markupSinks], 'react/no-danger': 'error' } },
    { files: ['src/**/*.{test,testing}.{ts,tsx}'], rules: { 'no-restricted-properties': 'off' } },
    ...rooms.flatMap((room, index) => {
      const laterRooms = {
        group: rooms.slice(index + 1).flatMap((later) => [`~/${later}/**`, `../**/${later}/**`]),
        message: `${room}/ stands above it.`,
      };
      return [
        forbidImports([`src/${room}/**`], [laterRooms, testHelpers, ambiguousWidth, kitDialogs]),
        forbidImports([`src/${room}/**/*.{test,testing}.{ts,tsx}`], [laterRooms]),
      ];
    }),
  ],
});
