/** What the learner may do on one page. */
export interface PageRole {
  readonly menuStructureID: number;
  readonly allowEdit: boolean;
  readonly allowView: boolean;
  readonly allowDelete: boolean;
}

/** One row of the server's reply; 1 stands for allowed. */
export interface RoleRow {
  readonly menuStructureID: number | string;
  readonly allowEdit: number;
  readonly allowView: number;
  readonly allowDelete: number;
}

export const defaultPageRole: PageRole = {
  menuStructureID: 0,
  allowEdit: false,
  allowView: false,
  allowDelete: false,
};

/** What any of the rows allows. Who may edit may also view. */
export function pageRole(rows: readonly RoleRow[]): PageRole {
  if (!rows.length) return defaultPageRole;
  const allowEdit = rows.some((row) => Number(row.allowEdit) === 1);
  return {
    menuStructureID: Number(rows[0].menuStructureID),
    allowEdit,
    allowView: allowEdit || rows.some((row) => Number(row.allowView) === 1),
    allowDelete: rows.some((row) => Number(row.allowDelete) === 1),
  };
}
