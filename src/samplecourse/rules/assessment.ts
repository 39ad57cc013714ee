/** Puts the values into a drawn order: takes them out of a pool one by one, at the places that `pick` names. */
export function drawn(values: readonly number[], pick: (first: number, last: number) => number): number[] {
  const pool = [...values];
  return values.map(() => pool.splice(pick(0, pool.length - 1), 1)[0]);
}

/** Right when exactly the listed options are ticked. Letter case does not matter. */
export function isRightAnswer(ticked: readonly string[], answers: string): boolean {
  const listed = answers.toLowerCase().split(',');
  return ticked.length === listed.length && ticked.every((value) => listed.includes(value.toLowerCase()));
}

/** The learner's name as a certificate prints it: the host gives "Last, First". */
export function nameOnCertificate(name: string): string {
  const [last, first] = name.split(',');
  if (!name) return 'You';
  return name.indexOf(',') > 0 ? `${first} ${last}`.trim() : name;
}

/** The 24 tiles that a piece of the picture breaks into, as places in percent and seconds of delay. */
export function pieceTiles(): { left: number; top: number; delay: number }[] {
  return Array.from({ length: 24 }, (_, n) => {
    const [column, row] = [n % 6, Math.floor(n / 6)];
    return { left: (column * 100) / 6, top: row * 25, delay: (column + row) * 0.05 };
  });
}
