import { Service } from '@angular/core';

/** Providers where anybody gets a mailbox, also one for ten minutes. */
const PROVIDERS = `
  163.com 10minutemail.com 126.com 1und1.de aim.com alice.it aliyun.com aol.com arcor.de att.net bellsouth.net
  bigpond.com blueyonder.co.uk bluewin.ch bol.com.br btinternet.com charter.net club-internet.fr comcast.net cox.net
  daum.net discard.email dispostable.com earthlink.net email.com email.cz fakeinbox.com fastmail.com free.fr
  freenet.de frontiernet.net getnada.com gmail.com gmx.at gmx.ch gmx.com gmx.de gmx.net googlemail.com
  guerrillamail.com hanmail.net hey.com hotmail. hushmail.com icloud.com ig.com.br inbox.com inbox.lv juno.com
  laposte.net libero.it live. lycos.com mac.com mail.com mail.ru mailbox.org mailcatch.com maildrop.cc
  mailinator.com mailnesia.com me.com mintemail.com mohmal.com msn.com mytemp.email naver.com neuf.fr ntlworld.com
  optonline.net optusnet.com.au orange.fr outlook. poczta.onet.pl posteo.de proton.me protonmail.com qq.com
  rambler.ru rediffmail.com rocketmail.com sapo.pt sbcglobal.net seznam.cz sfr.fr sharklasers.com shaw.ca sina.com
  sky.com skynet.be sohu.com spamgourmet.com sympatico.ca t-online.de talktalk.co.uk telenet.be temp-mail.org
  tempmail.com terra.com.br throwawaymail.com tin.it tiscali.it trashmail.com tutanota.com tuta.com uol.com.br
  verizon.net virgilio.it virginmedia.com vodafone.it wanadoo.fr web.de wp.pl yahoo. yandex. yeah.net ymail.com
  yopmail.com zoho.com zonnet.nl`;

/** Tells an address at work from a private one. */
@Service()
export class EmailDomainService {
  readonly arrEmail = PROVIDERS.trim()
    .split(/\s+/)
    .map((provider) => `@${provider}`);

  isPrivate(address: string): boolean {
    const wanted = address.toLowerCase();
    return this.arrEmail.some((provider) => wanted.includes(provider));
  }
}
