import type { Provider } from '@angular/core';
import { defer, type Observable } from 'rxjs';
import { ApiService } from '../api/apiservice';

type Answer = unknown | ((call: URL, body: unknown) => unknown);

/** The server as far as a course's page needs it. What has no answer fails. */
export class CourseServer {
  /** Method and path of every call, with its body. */
  readonly calls: { readonly name: string; readonly query: URLSearchParams; readonly body: unknown }[] = [];
  readonly answers = new Map<string, Answer>();

  readonly provider: Provider = {
    provide: ApiService,
    useValue: {
      url: 'http://server',
      apiId: 'harbour',
      apiSecretKey: 'HarbourKey',
      get: (path: string) => this.answer('GET', path),
      getExternal: (address: string) => this.answer('GET', address.replace('http://server/', '')),
      post: (path: string, body: unknown) => this.answer('POST', path, body),
      postExternal: (address: string, body: unknown) =>
        this.answer('POST', address.replace('http://server/', ''), body),
      SwitchEnvoirement: async () => true,
      getDeviceDetails: () => '',
    },
  };

  bodies(name: string): unknown[] {
    return this.calls.filter((call) => call.name === name).map(({ body }) => body);
  }

  private answer(method: string, path: string, body?: unknown): Observable<unknown> {
    return defer(async () => {
      const call = new URL(path, 'http://server');
      const name = `${method} ${call.pathname.slice(1)}`;
      this.calls.push({ name, query: call.searchParams, body });
      const answer = this.answers.get(name);
      if (answer === undefined) throw new Error(`No answer to ${name}`);
      return typeof answer === 'function' ? await answer(call, body) : answer;
    });
  }
}
