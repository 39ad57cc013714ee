import type { FastifyInstance } from 'fastify';
import { settings } from '../src/environments/settings.ts';
import { encryptField, fieldKey } from '../src/wire/ciphers.ts';
import { hexDigest } from '../src/wire/digest.ts';
import { guid } from '../src/wire/random.ts';
import { authorization, bodyDigest, type SignedRequest, type Signer } from '../src/wire/signature.ts';
import type { Tenant } from './world.ts';

const build: Signer = { ...settings, userCode: '', password: '', domainId: settings.domainID };

/** Signs as the client does. `change` spoils a request on purpose. */
export class TestClient {
  signer = build;
  private readonly app: FastifyInstance;
  private readonly host: string;

  constructor(app: FastifyInstance, host = 'harbour.example') {
    this.app = app;
    this.host = host;
  }

  async call(method: 'GET' | 'POST', path: string, body?: unknown, change: Partial<SignedRequest> = {}) {
    const address = `http://${this.host}/api/${path}`;
    const request = {
      method,
      address,
      timestamp: String(Math.floor(Date.now() / 1000)),
      digest: bodyDigest(body),
      nonce: guid(),
      ...change,
    };
    const reply = await this.app.inject({
      method,
      url: `/api/${path}`,
      headers: {
        host: this.host,
        authorization: `amx ${authorization(this.signer, request)}`,
        userdomainid: '12ab34cd-56ef-78',
        ...(body === undefined ? {} : { 'content-type': 'application/json' }),
      },
      payload: body === undefined ? undefined : JSON.stringify(body),
    });
    return { status: reply.statusCode, data: reply.json() };
  }

  /** Everything from a host name to a signed-in learner. */
  async signIn(tenant: Tenant, userCode: string, password: string) {
    const secret = String(tenant.settings['txtAPPKEY']);
    this.signer = {
      ...build,
      domainId: String(tenant.id),
      apiId: String(tenant.settings['txtAPPID']),
      apiSecretKey: secret,
    };
    const isHashed = tenant.settings['rbtAPIRequestMode'] === 'Advance';
    const { data } = await this.call('POST', 'v1/User/Signin', {
      DomainID: String(tenant.id),
      UserCode: userCode,
      Password: isHashed
        ? encryptField(hexDigest(password + secret), fieldKey(secret, settings.fieldKeyPart))
        : password,
      IsAdvancedLogin: isHashed,
    });
    if (data.id) this.signer = { ...this.signer, userCode: data.UserCode, password };
    return data;
  }
}
