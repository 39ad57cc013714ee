import { defineConfig } from 'vitest/config';

/** Tests of what runs under Node: the development server and the tools. The client's own run by `ng test`. */
export default defineConfig({
  test: {
    include: ['dev-server/**/*.spec.ts', 'tools/**/*.spec.ts', 'src/samplecourse/**/*.spec.ts'],
    passWithNoTests: true,
  },
});
