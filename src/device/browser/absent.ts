/** For abilities that only a phone has. */
export const absent = (ability: string) => Promise.reject<never>(new Error(`${ability}: not available here`));
