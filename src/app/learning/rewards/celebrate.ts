import { startConfettiAnimation } from './confetti';

/** Confetti, unless the learner has asked the device for less motion. Nothing depends on it. */
export function celebrate(): void {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  try {
    startConfettiAnimation();
  } catch (error) {
    console.error(error);
  }
}
