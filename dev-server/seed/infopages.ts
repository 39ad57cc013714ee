/** What organisations say about themselves, as settings. */
export const harbourPages = {
  tfAboutUs: `<h2>Who we are</h2>
<p>Harbour Academy teaches the 2,400 people who keep the harbour running: on the quay, on the ferries, in the kitchens and at the guest desks.</p>
<h2>How we teach</h2>
<ul><li>Short courses that fit between two ships</li><li>Colleagues as trainers: everyone here has done the job</li><li>Practice on the quay for whatever a screen cannot teach</li></ul>
<p>Come by: the training desk is in the old customs house, first floor.</p>`,
  tfDisclaimer: `<p>We check our courses every year. Where a course and a sign on site differ, the sign counts.</p>
<p>Links to other web sites lead out of the academy. Their owners answer for what stands there.</p>`,
  tfPrivacyPolicy: `<h2>What we keep</h2>
<p>Your name, your department, the courses you take and your results. Your team leader sees which courses are completed, not your answers.</p>
<h2>How long</h2>
<p>Certificates as long as they are valid, everything else for two years after you leave.</p>
<h2>Your rights</h2>
<p>Ask the training desk for a copy of your data at any time: <a href="mailto:privacy@harbour.example">privacy@harbour.example</a></p>`,
  tfTermsandconditions: `<ol><li>Your account is yours alone. Please keep the password to yourself.</li>
<li>Courses count as working time. Agree with your shift leader when you take them.</li>
<li>Films, texts and pictures belong to the academy. You may print them for your own use.</li></ol>`,
  tfMailTo: 'Harbour Academy<br>Old customs house, first floor<br>Main quay 4<br>4050 Harbour',
  txtEmailTo: 'training@harbour.example',
  txtVisit: 'http://harbour.example/harbour-guide',
  txtWebsiteURLAdditionalText: 'With the way to the customs house and all ferry times',
  rbtShowPhoneAndFax: 'Yes',
  chkShowPhoneOrFax: ['Phone'],
  txtPhone: '+351 22 555 41 20',
  txtFax: '+351 22 555 41 29',
};

export const quillmorePages = {
  tfAboutUs:
    '<p>Quillmore has made books since 1911. On these pages editors, proof-readers and designers pass on what they know.</p>',
  tfPrivacyPolicy:
    '<p>We keep your name, your courses and your results. Nobody outside the people team reads them.</p>',
  tfTermsandconditions:
    '<p>Please take courses in working hours, and keep unpublished texts to yourself.</p>',
  tfMailTo: 'Quillmore<br>People team, room 2.14<br>Inkwell Lane 9',
  txtEmailTo: 'people@quillmore.example',
  txtWebsiteURLAdditionalText: 'NA',
};
