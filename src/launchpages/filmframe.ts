type Reply = { readonly resolve: (value: unknown) => void; readonly reject: (failure: Error) => void };
type Message = {
  readonly event?: string;
  readonly method?: string;
  readonly value?: unknown;
  readonly data?: { readonly seconds?: number; readonly method?: string; readonly message?: string };
};

/**
 * Talks to the film host's player in its frame by the messages that the player understands. The host's own library
 * takes no other host, so a stand-in could not be driven by it.
 */
export class FilmFrame {
  private readonly frame: HTMLIFrameElement;
  private readonly replies = new Map<string, Reply[]>();
  private readonly listening = new AbortController();

  /** To be called before the frame has its page. `on` gets the play head's position in seconds. */
  constructor(frame: HTMLIFrameElement, on: Readonly<Record<string, (seconds: number) => unknown>>) {
    this.frame = frame;
    window.addEventListener(
      'message',
      ({ source, data }) => {
        if (source !== frame.contentWindow) return;
        const message = readable(data);
        if (message.event === 'ready')
          for (const event of Object.keys(on)) this.post('addEventListener', event);
        if (message.event === 'error')
          this.replyTo(message.data?.method)?.reject(new Error(message.data?.message));
        else if (message.event) on[message.event]?.(message.data?.seconds ?? 0);
        else if (message.method) this.replyTo(message.method)?.resolve(message.value);
      },
      { signal: this.listening.signal },
    );
  }

  setCurrentTime(seconds: number): void {
    this.post('setCurrentTime', seconds);
  }

  /** In seconds. */
  getDuration(): Promise<number> {
    return this.ask('getDuration') as Promise<number>;
  }

  /** Rejects when the browser wants the learner to start the film. */
  play(): Promise<unknown> {
    return this.ask('play');
  }

  pause(): void {
    this.post('pause');
  }

  release(): void {
    this.listening.abort();
  }

  private ask(method: string): Promise<unknown> {
    return new Promise((resolve, reject) => {
      this.replies.set(method, [...(this.replies.get(method) ?? []), { resolve, reject }]);
      this.post(method);
    });
  }

  private replyTo(method = ''): Reply | undefined {
    return this.replies.get(method)?.shift();
  }

  private post(method: string, value?: unknown): void {
    this.frame.contentWindow?.postMessage({ method, value }, '*');
  }
}

function readable(data: unknown): Message {
  try {
    return ((typeof data === 'string' ? JSON.parse(data) : data) as Message | null) ?? {};
  } catch {
    return {};
  }
}
