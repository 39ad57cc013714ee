import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Downloads, Files, provideDevice } from '../../../../device';
import { environment } from '../../../../environments/environment';
import { ApiService } from '../../../api/apiservice';
import { MultiTenancy, UnknownTenant } from '../../../appservices/multitenancy';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { NoTheme, Organisations } from './organisations';

const build = environment as { isDynamicBinding: boolean };
beforeEach(() => (build.isDynamicBinding = true));
afterEach(() => (build.isDynamicBinding = false));

const ZIP = 'http://looks.example/saltmarsh guild.zip';

it.each([
  { rows: [{ DomainUrl: 'saltmarsh.example', BrandingUrl: ZIP }], isWhole: true },
  { rows: [{ DomainUrl: 'saltmarsh.example', BrandingUrl: ZIP.replace('.zip', '') }], isWhole: true },
  { rows: [{ DomainUrl: 'saltmarsh.example', BrandingUrl: ZIP }], isWhole: false, error: NoTheme },
  { rows: [], isWhole: true, error: UnknownTenant },
])(
  'remembers an organisation once its look is on the phone, loaded once',
  async ({ rows, isWhole, error }) => {
    const asked: string[] = [];
    const loaded: string[] = [];
    const onPhone = new Set<string>();
    const getExternal = (address: string) => (asked.push(address), of(rows));
    TestBed.configureTestingModule({
      providers: [
        provideDevice(),
        { provide: ApiService, useValue: { url: '/api', getExternal, SwitchEnvoirement: async () => true } },
        {
          provide: MultiTenancy,
          useValue: {
            loadDomain: (_: string, prepare: (tenant: object) => Promise<void>) =>
              prepare({ domainID: '101', Domaindata: [] }),
            getDomainDetails: async () => undefined,
            languageInTime: async () => undefined,
          },
        },
        {
          provide: Files,
          useValue: {
            exists: async (path: string) => onPhone.has(path),
            remove: async () => undefined,
            address: () => 'phone:/',
          },
        },
        {
          provide: Downloads,
          useValue: {
            download: async (...way: string[]) => loaded.push(way.join(' -> ')),
            unzip: async (_: string, folder: string) => isWhole && !!onPhone.add(`${folder}/CSS/custom`),
          },
        },
      ],
    });
    const store = TestBed.inject(EncryptedStorage);
    store.remove('selected_org');
    const open = () => TestBed.inject(Organisations).open('Salt & Marsh');
    if (error) {
      await expect(open()).rejects.toBeInstanceOf(error);
      expect(store.read('selected_org')).toBeNull();
      return;
    }
    await open();
    await open();
    expect(asked[0]).toBe(
      '/api/v1/DomainSettings/DomainName?DomainName=Salt%20%26%20Marsh&ParentDomainName=',
    );
    expect(loaded).toEqual(['http://looks.example/saltmarsh%20guild.zip -> assets/101/101.zip']);
    expect(store.read('selected_org')).toBe('Salt & Marsh');
    expect(store.read('dynamicCSSFolderPath')).toBe('phone:/');
  },
);
