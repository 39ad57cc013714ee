/** What each screen shows, by page id, and the records that serve the whole course. */
var pageXmls: [{ page: Record<string, PageRecord> }] = (() => {
  const video = (id: string): PageRecord => ({
    type: 'display',
    content: { image: { cacheImages: 'Media/eng/images/02.png' } },
    video_vertical: `Media/eng/video/vertical/${id}.mp4`,
    video_horizontal: `Media/eng/video/horizontal/${id}.mp4`,
  });
  /** The words and pictures of these screens stand in their templates. */
  const narrated = (cacheImages: string): PageRecord => ({
    type: 'display',
    content: { image: { cacheImages } },
  });

  /** The numbers of the right options count from 1; more than one makes it a question with several answers. */
  const question = (text: string, options: string[], right: number[], why: string): PageRecord => ({
    type: 'mcq',
    content: {
      style: { style: '' },
      image: { cacheImages: 'Media/eng/images/Assessment_bg.jpg' },
      logo: { style: '', text: '' },
      title: { text: 'Check Your Knowledge' },
      questionText: { style: '', text },
      questionHeader: {
        style: '',
        text: `Select the correct ${right.length > 1 ? 'option/s' : 'option'} and click <b>Submit</b>.`,
      },
      submitButton: { style: '', text: 'Submit' },
      feedback: {
        feedbackTitle: 'FeedBack',
        feedbackContent: why,
        feedbackError: 'Select the Option',
        feedbackCorrectContent: `That’s correct. ${why}`,
        feedbackIncorrectContent: `That’s incorrect. ${why}`,
      },
      correctAnswer: { answers: right.map((number) => `Option${number}`).join(',') },
      optionsData: {
        optionsDetails: [{ type: right.length > 1 ? 'mcms' : 'mcss' }],
        option: options.map((optionDisplay, index) => ({ optionDisplay, optionValue: `Option${index + 1}` })),
      },
    },
  });

  const help = (picture: string, description: string) => ({
    image: `Media/eng/images/help-panel/${picture}`,
    description,
  });

  const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';
  const term = (word: string, desc: string): GlossaryTerm => ({
    id: String(letters.indexOf(word[0].toUpperCase()) + 1),
    word,
    desc,
  });

  return [
    {
      page: {
        '010101-05': video('010101-05'),
        '010101-10': video('010101-10'),
        '010101-15': video('010101-15'),
        '010101-20': video('010101-20'),
        '010101-25': video('010101-25'),
        '010101-30': video('010101-30'),
        '010101-35': video('010101-35'),
        '010101-40': video('010101-40'),
        '010101-45': narrated('Media/eng/images/02.png'),
        '010101-50': video('010101-50'),
        '010101-55': narrated('Media/eng/images/02.png'),
        '010101-60': video('010101-60'),
        '010101-65': video('010101-65'),
        '010101-70': video('010101-70'),
        '010101-80': narrated('Media/eng/images/02.png'),
        '010101-85': video('010101-85'),
        '010101-90': video('010101-90'),
        '010101-95': video('010101-95'),
        '010101-100': video('010101-100'),
        '010101-101': video('010101-101'),
        '010101-101-a': narrated('Media/eng/images/02.png'),
        '010101-101-b': video('010101-101-b'),
        '010101-101-c': video('010101-101-c'),
        '010101-101-d': video('010101-101-d'),
        '010101-101-e': video('010101-101-e'),
        '010101-105': video('010101-105'),
        '010101-110': video('010101-110'),
        '010101-115': video('010101-115'),
        '010101-117': video('010101-117'),
        '010101-118': video('010101-118'),
        '010101-120': video('010101-120'),
        '010101-125': narrated(''),
        '010101-130': video('010101-130'),
        '010101-135': video('010101-135'),
        '010101-140': video('010101-140'),
        '010101-145': video('010101-145'),
        '010101-155': narrated('Media/eng/images/02.png'),

        'help.xml': {
          items: [
            help(
              'menu.png',
              'Open the <b>menu</b> to go back to a module.<br>New modules open one after another.',
            ),
            help('resources.png', 'Open the <b>resources</b> for a summary to keep.'),
            help('help.png', 'Leave the course with <b>exit</b>. Your progress is kept.'),
            help('audio.png', 'Switch the sound on or off with <b>audio</b>.'),
            help('page_counter.png', 'The <b>page counter</b> shows where you are in the module.'),
            help('Next_icon.png', 'Go on with <b>Next</b>. It opens when the screen is done.'),
            help('Back_icon.png', 'See the last screen again with <b>Back</b>.'),
          ],
        },

        'glossary.xml': {
          alphabets: Array.from(letters, (letter, index) => ({ id: String(index + 1), letter })),
          // The panel greys out the letters without a term: B, J, K, Q, T, U, V, X, Y and Z.
          wordlist: [
            term(
              'Access right',
              'What you may open, change or delete. Ask for as little as your work needs.',
            ),
            term('Account', 'Your own way into a system: a user name and whatever proves that you are you.'),
            term('Anonymous data', 'Data that no longer leads to a person, by any detour.'),
            term(
              'Antivirus',
              'A program that looks for harmful software and stops it. It does not catch everything.',
            ),
            term('Attachment', 'A file that travels with a message. Open it only when you expected it.'),

            term('Cc and Bcc', 'People in Cc see each other’s addresses. People in Bcc do not.'),
            term(
              'Chat assistant',
              'A program that answers questions in plain words. What you type may leave the company.',
            ),
            term('Clear desk', 'The habit of putting papers and devices away before you leave.'),
            term(
              'Cloud storage',
              'Space for files on computers of another company, reached over the internet.',
            ),
            term(
              'Confidential',
              'Meant for certain people only. If you are not sure who they are, ask first.',
            ),
            term('Consent', 'A person’s free and informed yes to a use of their data. It can be taken back.'),
            term('Cookie', 'A small note that a website leaves in your browser to know you again.'),

            term(
              'Data breach',
              'Data was lost, changed or seen by the wrong people. A mail to the wrong address counts.',
            ),
            term(
              'Data protection team',
              'The people who decide what happens after a data breach, and who help to prevent one.',
            ),
            term(
              'Domain name',
              'The part of an address that says whose it is, such as harbour-academy.example.',
            ),

            term('Eavesdropping', 'Listening to what was not meant for you, on a train or on a network.'),
            term('Employee badge', 'Shows that somebody belongs here. Wear it inside, take it off outside.'),
            term('Encryption', 'Turns data into something that only the holder of the key can read.'),
            term(
              'End of support',
              'The day after which a program gets no more updates. From then on it grows unsafe.',
            ),
            term('Expiry date', 'The day on which a shared link stops working. Set one whenever you can.'),
            term('External sharing', 'Giving people outside your company access to a file or folder.'),

            term('Fake invoice', 'A bill for something nobody ordered, or with a stranger’s bank account.'),
            term(
              'File sharing',
              'Giving others access to one copy of a file, in place of sending many copies.',
            ),
            term(
              'Firewall',
              'Stands between a network and the world, and lets through only what is allowed.',
            ),
            term('Forwarding', 'Passing a message on. Everything below your own lines travels with it.'),

            term(
              'Guest network',
              'Wi-Fi for visitors. It leads to the internet and not to your company’s systems.',
            ),

            term(
              'Hacker',
              'Somebody who finds ways into systems. Some are asked to, so that the gaps can be closed.',
            ),
            term(
              'Hotspot',
              'A place, or a phone, that offers Wi-Fi. Your own phone is safer than the one in the café.',
            ),
            term(
              'https',
              'The connection to a website is encrypted. It does not say that the website is honest.',
            ),
            term('Human error', 'A slip that can happen to anybody. Said early, it is usually easy to mend.'),

            term('Identity theft', 'Somebody acts, buys or signs in under another person’s name.'),
            term(
              'Impersonation',
              'Pretending to be somebody you trust: the boss, the bank, the service desk.',
            ),
            term(
              'Incident',
              'Something that put data or systems at risk. Report it even when you are not sure.',
            ),
            term(
              'Information security',
              'Keeping information private, correct, and there when it is needed.',
            ),

            term(
              'Link',
              'Leads to an address that the text need not show. Read the address before you follow it.',
            ),

            term(
              'Macro',
              'A small program inside a document. If a file asks you to switch macros on, don’t.',
            ),
            term('Malware', 'Software that was made to do harm: to spy, to lock files, or to spread.'),
            term(
              'Master password',
              'The one long password that opens your password manager. It is used nowhere else.',
            ),
            term('Memory stick', 'Small, handy and easily lost. One that you find may carry malware.'),
            term('Metadata', 'Data about data, such as the place and time that a photo carries.'),
            term('Minimal data', 'Collect only what the task needs. What you don’t have cannot get lost.'),
            term('Multi-factor sign-in', 'A password and one thing more, for example a tap on your phone.'),

            term('Need to know', 'Information goes to the people whose work needs it, and to nobody else.'),

            term(
              'One-time code',
              'A number that works once, for a minute or so. Never read it out to anybody.',
            ),
            term('Open network', 'Wi-Fi without a password. Others nearby may see what you send.'),
            term(
              'Out-of-office reply',
              'An automatic answer. Say when you are back, not where you are or who signs for you.',
            ),

            term(
              'Passkey',
              'A key that stays on your device and replaces the password. Your finger or face unlocks it.',
            ),
            term(
              'Passphrase',
              'A password made of several random words: long, strong, and easy to remember.',
            ),
            term('Password', 'A secret that only you know. One for each account.'),
            term(
              'Password manager',
              'A program that makes up, remembers and fills in a different password for every account.',
            ),
            term(
              'Patch',
              'A small update that closes a gap. Install it soon: attackers read about the gap too.',
            ),
            term(
              'Personal data',
              'Everything that leads to a person: a name, a number plate, a photo, a place.',
            ),
            term(
              'Phishing',
              'Messages that pretend to be somebody else, to get a password, money or a click.',
            ),
            term('PIN', 'A short number that unlocks a card or phone. Birthdays are the first thing tried.'),
            term('Pretext', 'The invented story with which a stranger asks for something.'),
            term('Privacy', 'Everybody’s right to decide what others know about them.'),
            term('Privacy screen', 'A film on the display. From the side it looks black.'),
            term('Private address', 'Your own mail account. Work files have no place there.'),
            term('Processing', 'Anything done with data: collecting, reading, sending, storing, deleting.'),
            term('Public network', 'Wi-Fi that anybody can join, as in a hotel or at a station.'),

            term(
              'Ransomware',
              'Malware that locks files and asks for money. Pull the network plug and call the service desk.',
            ),
            term('Recipient', 'The person who gets your message. Check the name before you press Send.'),
            term('Recovery', 'Getting back to work after an incident, usually from a safety copy.'),
            term(
              'Remote wipe',
              'Emptying a lost device from afar. It works best when the loss is reported at once.',
            ),
            term('Retention period', 'How long data may be kept. After that it is deleted.'),

            term('Screen lock', 'Closes your screen until you sign in again. One second that saves a lot.'),
            term(
              'Sensitive data',
              'Personal data that can hurt when it gets out: health, belief, bank details.',
            ),
            term(
              'Service desk',
              'The people to call when anything about a device, a message or a password seems odd.',
            ),
            term(
              'Social engineering',
              'Getting past people, not machines: with charm, hurry, fear or curiosity.',
            ),

            term(
              'Wi&#45;Fi',
              'A network without cables. Your own phone can offer one when you are on the road.',
            ),
          ],
        },

        'resource.xml': {
          items: [
            {
              description: '<p>Careful with data: the whole course on one page</p>',
              imageFileType: 'Media/eng/images/newTemplates/pdf_icon.png',
              imageDownload: 'Media/eng/images/newTemplates/download_icon.png',
              downloadPath: 'Resource/dummy.pdf',
            },
          ],
        },

        'certication.xml': {
          content: { CertificateHeading: 'Certificate of Completion', CertificateText: 'Awarded to ' },
        },

        'Assessment_BeginScreen.xml': {
          type: 'display',
          content: {
            image: { cacheImages: 'Media/eng/images/bg.png,Media/eng/images/bg.png' },
            Scenarios: {
              style: 'background-color: white',
              RowsOrCols: 'columns',
              className: 'col_wid assmt_1st_page',
            },
            title: {
              text: 'Check Your Knowledge',
              style: 'color: black; font-weight: bold; font-variant: small-caps',
            },
          },
        },

        'Assessment_Q1.xml': question(
          'You get up to fetch a coffee. What happens to your screen?',
          [
            'I turn the display off. The computer keeps working.',
            'Nothing. I’m back in a minute.',
            'I lock it, every time.',
          ],
          [3],
          'A display that is off is one press away from being on. A locked screen asks who you are.',
        ),
        'Assessment_Q2.xml': question(
          'A man with a parcel follows you to the staff door. He wears no badge. What do you do?',
          [
            'I hold the door. His hands are full.',
            'I take him to reception, where he can sign in.',
            'I walk on. The door is not my job.',
          ],
          [2],
          'Friendly and safe go together: walk with him to reception.',
        ),
        'Assessment_Q3.xml': question(
          'Which password is the hardest to guess?',
          ['lantern-bicycle-soup-eleven', 'Harbour2026!', 'P4$$w0rd'],
          [1],
          'Length beats signs. Four random words are long, and you can remember them.',
        ),
        'Assessment_Q4.xml': question(
          'Your phone asks: “Are you trying to sign in?” You are not. What now?',
          [
            'I tap yes, so that it stops asking.',
            'I tap no and forget about it.',
            'I tap no, change my password and tell the service desk.',
          ],
          [3],
          'The question only comes after the right password. So somebody has it.',
        ),
        'Assessment_Q5.xml': question(
          'Which of these tell you to look twice at a message?',
          [
            'It wants an answer within the hour.',
            'The sender’s address is almost right.',
            'It greets you by your name.',
          ],
          [1, 2],
          'Names are easy to find out. Hurry and an address that is slightly off are the signs.',
        ),
        'Assessment_Q6.xml': question(
          'Your bank writes that your card is blocked, and sends a link. What is the safest way to check?',
          [
            'I open the bank’s website from my own bookmark.',
            'I follow the link and look for the padlock.',
            'I answer the message and ask whether it is real.',
          ],
          [1],
          'Take your own way. Fake websites have a padlock too, and the sender of a fake message will say it is real.',
        ),
        'Assessment_Q7.xml': question(
          'Which of these are personal data?',
          [
            'A photo of the summer party',
            'The number of lunches on Monday',
            'The number plate of a visitor’s car',
          ],
          [1, 3],
          'A face and a number plate lead to a person. A total does not.',
        ),
        'Assessment_Q8.xml': question(
          'You opened a strange attachment and call the service desk. What helps them most?',
          ['What I opened, and when', 'Which device I used', 'A promise that it will never happen again'],
          [1, 2],
          'Nobody asks for a promise. What, when and on which device: with that they can act.',
        ),
        'Assessment_Q9.xml': question(
          'Three colleagues need to read a file with customer names. How do you give it to them?',
          [
            'With a link that works for anyone who has it',
            'I share it with the three of them by name.',
            'I send a copy to the whole team, so that nobody is left out.',
          ],
          [2],
          'Shared by name, the file opens for these three, wherever the link travels.',
        ),
        'Assessment_Q10.xml': question(
          'There is a USB stick in the car park. What do you do with it?',
          [
            'I plug it in to find out whose it is.',
            'I try it at home, where it can do no harm.',
            'I take it to the service desk and plug it in nowhere.',
          ],
          [3],
          'Some sticks are lost on purpose. The service desk can look inside safely.',
        ),
        'Assessment_Q11.xml': question(
          'You are on the train, and a customer calls about a complaint. What is best?',
          ['I speak quietly.', 'I call back from a place where nobody listens.', 'I use first names only.'],
          [2],
          'A quiet voice still carries, and a complaint is easy to recognise without names.',
        ),
        'Assessment_Q12.xml': question(
          'A supplier writes: “We have a new bank account.” Before you pay, you …',
          [
            'call the supplier on the number you already have.',
            'answer the message and ask them to confirm.',
            'check that the logo on the letter is right.',
          ],
          [1],
          'A fake message comes with a fake logo and a fake confirmation. The number you know is real.',
        ),
        'Assessment_Q13.xml': question(
          'Your phone with your work mail is gone. Which steps are right?',
          [
            'I tell the service desk at once.',
            'I wait until the evening. It may turn up.',
            'I have it locked from afar.',
            'I change my password.',
          ],
          [1, 3, 4],
          'If it turns up, it can be unlocked again. A lost hour cannot.',
        ),
        'Assessment_Q14.xml': question(
          'How long do you keep the list of people who came to an event?',
          [
            'Until the disk is full',
            'For ever. It might be useful one day.',
            'As long as it is needed. Then I delete it.',
          ],
          [3],
          'What you don’t have cannot get lost.',
        ),
      },
    },
  ];
})();
