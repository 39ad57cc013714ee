import { HttpClient, type HttpErrorResponse, type HttpHeaders } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { catchError, defer, Subject, tap, type Observable } from 'rxjs';
import { environment } from '../../environments/environment';
import { guid } from '../../wire/random';
import { authorization, bodyDigest } from '../../wire/signature';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/** Logs, rewards and suggestions: whatever becomes of them, the learner goes on. */
const UNNOTICED =
  /^(Admin\/Logging|v2\/Log\/|v1\/BadgeManagement\/|v1\/User\/PointAnimation|v2\/Shared\/MostSearchedText)/;

/** The support department would get it twice. */
const SENT_ONCE = /^v1\/Ticket\b/;

interface ExternalOptions {
  readonly headers?: HttpHeaders | Record<string, string | string[]>;
}

/**
 * The client of the application server. Paths are relative to `url` and carry their own query. A request leaves when
 * the caller subscribes; every failure, also one of signing, arrives in the stream.
 */
@Service()
export class ApiService {
  private readonly http = inject(HttpClient);
  private readonly session = inject(AppSessionObject);

  url = '';
  baseURL = '';
  /** The server's address as the server itself knows it; signatures are made with this one. */
  hmacAPIUrl = '';
  apiId = '';
  apiSecretKey = '';
  DomainID = '';
  UserEmailID = '';
  UserPass = '';
  CouponCode = '';

  /** Calls that the server has refused twice. It may take none of this learner any more, or not this one. */
  readonly refused = new Subject<void>();

  constructor() {
    void this.SwitchEnvoirement();
  }

  get<T>(path: string): Observable<T> {
    return this.send<T>('GET', path);
  }

  getSync<T>(path: string): Observable<T> {
    return this.get<T>(path);
  }

  /** With `outlivesPage` it arrives although the page is left. Browsers allow that for a few kilobytes. */
  post<T>(path: string, body?: unknown, outlivesPage = false): Observable<T> {
    return this.send<T>('POST', path, body, outlivesPage);
  }

  put<T>(path: string, body?: unknown): Observable<T> {
    return this.send<T>('PUT', path, body);
  }

  delete<T>(path: string): Observable<T> {
    return this.send<T>('DELETE', path);
  }

  /** An unsigned call of a full address. */
  getExternal<T>(address: string, options: ExternalOptions = {}): Observable<T> {
    return this.http.get<T>(address, options);
  }

  /** An unsigned call of a full address. */
  postExternal<T>(address: string, body: unknown, options: ExternalOptions = {}): Observable<T> {
    return this.http.post<T>(address, body, options);
  }

  /**
   * Takes the credentials of the build, or with `false` those of the stored tenant and its user. Resolves with false
   * when no tenant is stored. The server's address stays the build's.
   */
  async SwitchEnvoirement(fromBuildSettings = true): Promise<boolean> {
    if (fromBuildSettings) {
      this.url = environment.apiurl;
      this.baseURL = environment.apibaseURL;
      this.hmacAPIUrl = environment.internalApiurl || environment.apiurl;
      this.apiId = environment.apiId;
      this.apiSecretKey = environment.apiSecretKey;
      this.DomainID = environment.domainID;
      return true;
    }
    const domainId = this.session.text(enAppSession.domainID);
    if (!domainId) return false;
    this.DomainID = domainId;
    this.apiSecretKey = this.session.text(enAppSession.apiSecretKey);
    this.apiId = this.session.text(enAppSession.apiId);
    this.readUser();
    return true;
  }

  /** The signed authorization value without its leading "amx ". */
  getHMAC(
    apiId: string,
    method: string,
    address: string,
    timestamp: string,
    nonce: string,
    apiSecretKey: string,
    userCode: string,
    password: string,
    body?: unknown,
  ): string {
    const signer = { userCode, password, domainId: this.DomainID, apiId, apiSecretKey };
    return authorization(signer, { method, address, timestamp, nonce, digest: bodyDigest(body) });
  }

  guid(): string {
    return guid();
  }

  /** Whole seconds since 1970. */
  getMicrotime(): number {
    return Math.floor(Date.now() / 1000);
  }

  /** The learning path in which the learner is moving. */
  getLPID(): string {
    return kept.get('learningPathId') ?? '';
  }

  /** The key under which the server answers this sign-in. */
  userdomainId(): string {
    return kept.get('userdomainId') ?? '';
  }

  /** The server expects the header; the app keeps no such details. */
  getDeviceDetails(): string {
    return '';
  }

  private send<T>(method: Method, path: string, body?: unknown, keepalive = false): Observable<T> {
    const userCode = this.session.text(enAppSession.UserCode);
    const ask = defer(() => {
      // Somebody may have signed in or out in another tab.
      this.readUser();
      // Otherwise a browser lets the same question wait for up to 20 seconds behind one that gets no answer.
      const cache = 'no-store';
      const options = { headers: this.headers(method, path, body), body, cache, keepalive } as const;
      return this.http.request<T>(method, `${this.url}/${path}`, options);
    });
    return ask.pipe(
      catchError((failure: HttpErrorResponse) => {
        const isStillHere = userCode === this.session.text(enAppSession.UserCode);
        const mayRepeat = isStillHere && (method === 'GET' || !SENT_ONCE.test(path));
        if (failure.status !== 401 || !mayRepeat) throw failure;
        // Browsers repeat a call by themselves when its connection breaks, and no signature counts twice.
        return ask.pipe(
          tap({ error: ({ status }) => status === 401 && !UNNOTICED.test(path) && this.refused.next() }),
        );
      }),
    );
  }

  private headers(method: Method, path: string, body: unknown): Record<string, string> {
    const signed = this.getHMAC(
      this.apiId,
      method,
      `${this.hmacAPIUrl}/${path}`,
      String(this.getMicrotime()),
      guid(),
      this.apiSecretKey,
      this.UserEmailID,
      this.UserPass,
      body,
    );
    return {
      authorization: `amx ${signed}`,
      'X-XSRF-TOKEN': guid(),
      CouponCode: this.CouponCode,
      LPID: this.getLPID(),
      userdomainId: this.userdomainId(),
      userdevice: this.getDeviceDetails(),
    };
  }

  private readUser(): void {
    this.CouponCode = this.session.text(enAppSession.couponCode);
    this.UserEmailID = this.session.text(enAppSession.UserCode);
    this.UserPass = this.session.text(enAppSession.UserPassWord);
  }
}
