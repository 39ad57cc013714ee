import js from '@eslint/js';
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import ts from 'typescript-eslint';

const KEPT = 'Use `kept` of src/app/appsessionobjects/kept.ts, and give a new key its row there.';

export default defineConfig([
  {
    ignores: [
      'dist/',
      '.angular/',
      'src/assets/',
      'dev-server/packages/',
      'test-results/',
      'playwright-report/',
    ],
  },
  {
    files: ['**/*.ts'],
    extends: [js.configs.recommended, ts.configs.recommended, ts.configs.stylistic],
    rules: {
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', caughtErrors: 'none', ignoreRestSiblings: true },
      ],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/consistent-type-definitions': 'off',
    },
  },
  {
    // Plain scripts that share one page-wide scope: what one declares, another uses.
    files: ['src/samplecourse/{engine,screens,content,widgets}/**/*.ts'],
    languageOptions: { sourceType: 'script' },
    rules: {
      'no-var': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { vars: 'local', argsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/directive-class-suffix': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    ignores: [
      '**/*.spec.ts',
      'src/testing/**',
      'src/device/**',
      'src/launchpages/**',
      'src/app/appsessionobjects/kept.ts',
      'src/app/encryptedstorage/encryptedstorage.ts',
      'src/app/pagescripts/fullstorage.ts',
    ],
    rules: {
      'no-restricted-globals': ['error', { name: 'localStorage', message: KEPT }],
      'no-restricted-properties': ['error', { property: 'localStorage', message: KEPT }],
    },
  },
  {
    files: ['src/app/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
]);
