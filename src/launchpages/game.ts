import type { CourseLaunchData } from '../wire/launchdata.ts';
import { localMoment } from '../wire/times.ts';
import type { LaunchServer } from './server.ts';

type GameRow = Readonly<Record<string, unknown>>;

/** The one row that the server keeps of a learner's game, for courses that are games. */
export class Game {
  private row: GameRow | undefined;
  private readonly launch: CourseLaunchData;
  private readonly server: LaunchServer;

  constructor(launch: CourseLaunchData, server: LaunchServer) {
    this.launch = launch;
    this.server = server;
  }

  /** Nothing until the first row has come. */
  readonly getGameData = (): GameRow | undefined => this.row;

  readonly saveGameData = (row: GameRow): void => {
    const { domain_id, course_id, pass } = this.launch;
    const saved = {
      ...row,
      DomainID: domain_id,
      GameID: course_id,
      GameStatus: row['GameStatus'] || '',
      GameScore: row['GameScore'] || '',
      QuizData: row['QuizData'] || '',
      TotalAccessTime: row['TotalAccessTime'] || '',
      LastAccessedDate: localMoment(),
    };
    this.server
      .post('/v2/Game/Status', JSON.stringify(saved), { password: pass, isBare: true })
      .then(() => this.initGameData())
      .catch(() => undefined);
  };

  async initGameData(): Promise<void> {
    const { domain_id, course_id } = this.launch;
    const rows = await this.server
      .get(`/v2/Game/Status?DomainID=${domain_id}&GameID=${course_id}`)
      .catch(() => undefined);
    if (Array.isArray(rows)) this.row = rows[0] as GameRow | undefined;
  }
}
