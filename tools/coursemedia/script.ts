/** What the films say, in the order of the course. Each line is also read on the screen while it is spoken. */
export const script = {
  '010101-05': [
    'Welcome to Careful with data.',
    'This gull takes whatever lies around: a sandwich, a badge, a password.',
    'In a few minutes you know how to leave it hungry.',
  ],
  '010101-10': [
    'Two hundred customers trust Maya with their names, addresses and bank accounts.',
    'One careless minute can spread all of it.',
    'No machine can prevent that minute. You can.',
  ],

  '010101-15': [
    'Sam only wants a coffee.',
    'His screen stays open, and anybody who walks past can read it.',
    'So lock it before you get up. Windows key and L, and it is done.',
    'One second. Every time.',
  ],
  '010101-20': [
    'Five o’clock. A contract, a key and a password stay behind on the desk.',
    'Put the contract in the drawer and the key in your pocket. Shred the note.',
    'An empty desk has nothing to tell.',
  ],
  '010101-25': [
    'A man with a parcel follows Lena to the staff door. He wears no badge.',
    'Holding the door would be kind, and wrong.',
    'Lena walks with him to reception, where he can sign in. Friendly and safe go together.',
  ],

  '010101-30': [
    'This password looks clever. A guessing program finds it in minutes.',
    'Now take four random words. Lantern, bicycle, soup, eleven.',
    'Long beats complicated. And you can picture it.',
  ],
  '010101-35': [
    'Forty accounts need forty passwords. Nobody can remember that.',
    'A password manager can. It makes them up, keeps them safe and fills them in.',
    'You remember only one: the key to the manager.',
  ],
  '010101-40': [
    'A stranger has found out Tom’s password.',
    'But now Tom’s phone asks: are you trying to sign in?',
    'He taps no, and the door stays shut.',
    'Then he changes his password and tells the service desk.',
  ],

  '010101-50': [
    'Most break-ins begin with a message.',
    'It says it comes from your bank, your boss or a parcel service. And it is always urgent.',
    'When a message wants you to hurry, slow down. Look at the sender, the link and the attachment.',
  ],
  '010101-60': [
    'Harbour Academy, says the name. Anybody can type a name.',
    'So read the address behind it. Closer. This is no M. It is an R and an N.',
    'Almost right is wrong. Report the message.',
  ],
  '010101-65': [
    'Your card is blocked, says the message. Click here.',
    'Rest the pointer on the link, but don’t click. This is where it really leads.',
    'Take your own way instead: open the bank from your bookmark.',
  ],
  '010101-70': [
    'An invoice, from a company you don’t know.',
    'Open it, and it asks you to enable its content. That is how the harm gets in.',
    'Did you expect this file? If not, leave it closed and ask the service desk.',
  ],

  '010101-85': [
    'Tom writes to Martin. The mail program is quick to help.',
    'But there are two Martins, and one works for a competitor.',
    'Read the whole address before you press Send.',
  ],
  '010101-90': [
    'Lena mails the price list to five people. Now there are six price lists.',
    'On Monday a price changes. Which list is right?',
    'Share one file instead. Everybody sees the same, and you can close it again.',
  ],
  '010101-95': [
    'Anyone with this link can open the customer list. And links travel.',
    'So share the list by name, with the three people who need it.',
    'Now it opens for them, and for nobody else.',
  ],
  '010101-100': [
    'Sam invites eighty guests, and puts all of them in Cc.',
    'Now eighty strangers have each other’s addresses.',
    'In Bcc, every guest sees only one address: their own.',
  ],
  '010101-101': [
    'It is late. Tom wants to mail the customer file to his private address.',
    'There, nobody at work can protect it any more.',
    'He takes his work laptop home instead. The file stays where it belongs.',
  ],
  '010101-101-b': [
    'A form for a boat trip. It needs a name and a phone number.',
    'But a date of birth? A religion? The boat sails without them.',
    'Ask only for what you need. What you don’t have cannot get lost.',
  ],
  '010101-101-c': [
    'Free Wi-Fi in the café. Nobody knows who runs it.',
    'Whatever Maya sends may pass through a stranger’s hands.',
    'So she uses the hotspot of her own phone. Same coffee, safer way.',
  ],
  '010101-101-d': [
    'Sam works on the train. So does the man beside him, just by looking.',
    'With a privacy screen, the display looks black from the side.',
    'What remains to be seen is the view.',
  ],
  '010101-101-e': [
    'Mrs Berg has complained again! Now the whole carriage knows.',
    'A quiet voice still carries.',
    'Say that you will call back, from a place where nobody listens.',
  ],

  '010101-105': [
    'Install the update now? Later, says Maya. And later again.',
    'Every update closes a gap. Attackers read about that gap too.',
    'Restart now, and fetch a coffee. When you are back, the gap is closed.',
  ],
  '010101-110': [
    'There is a USB stick in the car park. Whose is it?',
    'Don’t plug it in to find out. Some sticks are lost on purpose.',
    'Take it to the service desk. They can look inside safely.',
  ],

  '010101-115': [
    'A message from the boss. Buy five gift cards, quickly, and tell nobody.',
    'Hurry and a secret: two signs of a trick.',
    'Tom calls her on the number he knows. She never wrote it.',
  ],
  '010101-117': [
    'Hello, this is the service desk. We need your password to repair your account.',
    'No, they don’t. The real service desk can work without it.',
    'Whoever asks for your password has no right to it.',
  ],
  '010101-118': [
    'A supplier writes: we have a new bank account.',
    'The logo is right, and so is the signature. Both are easy to copy.',
    'Before you pay, call the number that you already have. It was a trick.',
  ],

  '010101-120': [
    'Sam has clicked. Now his screen looks strange.',
    'He could close the laptop and hope. Meanwhile, it spreads.',
    'He calls the service desk instead, and says what, when and on which device. It stops here.',
  ],
  '010101-130': [
    'Lena’s phone is gone, and with it her work mail.',
    'She tells the service desk at once. They lock it from afar, and she changes her password.',
    'The phone was only in the taxi. And nobody blames her for the call.',
  ],

  '010101-135': [
    'The best protection takes three seconds.',
    'Before you click, send or share, stop. Did I expect this? Who will see it?',
    'Does it feel odd? Then ask. A question costs nothing.',
  ],
  '010101-140': [
    'Friday afternoon. Here is a guest list from three summers ago. Who still needs it?',
    'Nobody. So it goes, and the next one too.',
    'Keep data as long as you need it. Then delete it.',
  ],
  '010101-145': [
    'Lock your screen. Look twice at messages. Share by name. Report at once.',
    'Four small habits, and the gull flies home hungry.',
    'Thank you for being careful with data.',
  ],
} as const satisfies Record<string, readonly string[]>;
export type FilmId = keyof typeof script;
