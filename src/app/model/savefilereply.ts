/** What the server answers to a file that the learner sent. */
export interface SaveFileReply {
  /** 0 when it refused the file. */
  readonly Key: number | string;
  /** The file's address, which `decryptUrlString` opens, or the reason of the refusal. */
  readonly Value: string;
}
