import js from '@eslint/js';
import { defineConfig } from 'eslint/config';
import baselineJs from 'eslint-plugin-baseline-js';
import tseslint from 'typescript-eslint';

// Logic that must run without a browser, a phone or the framework: it stays callable from a plain test.
const PLATFORM_FREE = [
  'src/app/_model/**/*.ts',
  'src/app/_util/functions/**/*.ts',
  'plugins/*/src/definitions.ts',
];

const FRAMEWORK = {
  group: ['@angular/*', '@ionic/*', '@capacitor/*', '@capacitor-community/*', '@ngx-translate/*'],
  message: 'This is logic without framework or platform; pass in what it needs.',
};

const ONLY_SIGNALS = [
  { ...FRAMEWORK, group: [...FRAMEWORK.group, '!@angular/core'] },
  {
    group: ['@angular/core'],
    allowImportNames: ['signal', 'linkedSignal', 'computed', 'untracked', 'Signal', 'WritableSignal'],
    message: 'Models of form fields know only signals; take what else they need from their context.',
  },
];

/** The rule counts once for each file: a later entry replaces an earlier one. */
function refuse(files, ...patterns) {
  return {
    files,
    ignores: ['**/*.spec.ts'],
    rules: { '@typescript-eslint/no-restricted-imports': ['error', { patterns }] },
  };
}

/** What stands above a layer is loaded where it is shown; its types may be named. */
function above(...folders) {
  return {
    group: folders.map((folder) => `**/${folder}/**`),
    allowTypeImports: true,
    message:
      'This stands above: load it with import() where it is opened, or name its types with import type.',
  };
}

/**
 * What every browser had by the end of 2022 is in all that the README promises. These are younger but there, too, or the app
 * does without where they are missing.
 */
const USABLE_FEATURES = [
  'canvas-2d',
  'canvas-2d-willreadfrequently',
  'constructed-stylesheets',
  'execcommand',
  'inert',
  'js-modules-workers',
  'media-source',
  'offscreen-canvas',
  'origin-private-file-system',
  'share',
  'top-level-await',
  'touch-events',
  'vibration',
  'video',
  'window',
];

export default defineConfig(
  { ignores: ['www', '.angular', '.tmp', 'node_modules'] },
  js.configs.recommended,
  tseslint.configs.recommendedTypeChecked,
  {
    languageOptions: {
      parserOptions: {
        project: [
          './tsconfig.app.json',
          './tsconfig.worker.json',
          './tsconfig.spec.json',
          './tsconfig.tools.json',
          './tsconfig.bench.json',
        ],
        tsconfigRootDir: import.meta.dirname,
      },
    },
    rules: {
      '@typescript-eslint/no-non-null-assertion': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      // Many implementations answer at once behind an interface that is asynchronous.
      '@typescript-eslint/require-await': 'off',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/no-floating-promises': [
        'error',
        { allowForKnownSafeCalls: [{ from: 'package', package: 'node:test', name: ['test'] }] },
      ],
      '@typescript-eslint/only-throw-error': [
        'error',
        { allow: [{ from: 'file', name: ['HttpFailure', 'ImageServiceError'] }], allowRethrowing: true },
      ],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    ignores: ['**/*.spec.ts'],
    plugins: { 'baseline-js': baselineJs },
    rules: {
      'baseline-js/use-baseline': [
        'error',
        {
          available: 2022,
          includeWebApis: { preset: 'type-aware' },
          includeJsBuiltins: { preset: 'type-aware' },
          ignoreFeatures: USABLE_FEATURES,
        },
      ],
    },
  },
  refuse(PLATFORM_FREE, FRAMEWORK),
  refuse(['src/app/_model/**/*.ts'], FRAMEWORK, {
    group: ['**/_services/**'],
    message: 'Records know nothing of services; move what both need here.',
  }),
  refuse(['src/app/_services/**/*.ts'], above('_components', '_pages')),
  refuse(['src/app/_components/**/*.ts'], above('_pages')),
  refuse(['src/app/_services/**/*-form-field.ts'], above('_components', '_pages'), ...ONLY_SIGNALS),
  refuse(['src/app/_components/**/*-form-field.ts'], above('_pages'), ...ONLY_SIGNALS),
  {
    files: ['**/*.js', '**/*.mjs'],
    extends: [tseslint.configs.disableTypeChecked],
    languageOptions: { globals: { process: 'readonly', console: 'readonly' } },
  },
);
