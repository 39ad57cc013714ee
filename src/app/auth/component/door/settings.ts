import type { AppSessionObject } from '../../../appsessionobjects/appsessionobject';
import type { SettingKey } from '../../../model/settingkey';
import { isSet } from '../signin/settings';

/** What the tenant wants to stand around the forms before its signed-in area. */
export function doorSettings(session: Pick<AppSessionObject, 'domainSetting'>) {
  const text = (key: SettingKey) => session.domainSetting(key)[0].SwitchValue;
  const picture = text('brLandingPageBackground');
  return {
    logo: text('brProjectLogo') || text('brTopLeftLogo'),
    hasTopBar: text('rbtLoginTopBar') === 'YES',
    copyText: text('txtCopyright'),
    topRightvalue: isSet(text('txtTopRightText')) ? text('txtTopRightText') : '',
    loginbg: picture && `url(${JSON.stringify(picture)})`,
  };
}
