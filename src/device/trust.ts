/** Compares the fingerprint of a server's certificate with the expected one. */
export abstract class CertificateCheck {
  /** Only "CONNECTION_SECURE" passes. The fingerprint is hexadecimal, its pairs divided by blanks. */
  abstract check(serverRoot: string, fingerprint: string): Promise<string>;
}

export abstract class Biometrics {
  /** Rejects where the device has no reader or no stored finger or face. */
  abstract available(): Promise<void>;
  /** Rejects when the learner was not recognised. */
  abstract verify(prompt: {
    readonly title: string;
    readonly description: string;
    readonly fallback: string;
  }): Promise<void>;
}
