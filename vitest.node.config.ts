import { defineConfig } from 'vitest/config';

/** Tests of what runs under Node: the development server, the sample course's rules and the texts. The client's own run by `ng test`. */
export default defineConfig({
  test: {
    testTimeout: 60_000, // a crowded machine is slow, not wrong
    include: ['dev-server/**/*.spec.ts', 'src/samplecourse/**/*.spec.ts', 'tools/**/*.spec.ts'],
  },
});
