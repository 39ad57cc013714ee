/** How the course talks to its host, and the versions that the debug panel shows. */
var config = [
  {
    Controller: {
      settings: {
        lms: '1.2',
        defaultLanguage: 'eng',
        webservice: 'no',
        /** "highest" keeps the best score and never overwrites a passed course, "latest" the last one. */
        ScoreType: 'highest',
        /** "true" reports an attempt below the pass mark as "failed". */
        failedStatus: 'true',
      },
    },
    Engine: { Version: '1.0.3', Date: '12-10-2021' },
    Delivery: { Version: '2.0.O.0', Date: '28-01-2022' },
  },
];
