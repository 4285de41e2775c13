-- Times are milliseconds since 1970. Raise SqliteFile.SchemaVersion with every change that a released server would meet.

CREATE TABLE accounts (
    id           INTEGER PRIMARY KEY,
    name         TEXT NOT NULL,
    iterations   INTEGER NOT NULL,
    salt         BLOB NOT NULL,
    hash         BLOB NOT NULL,
    created      INTEGER NOT NULL,
    newest_hero  INTEGER NOT NULL   -- outlives a deletion, so that no GUID is given out twice
);

CREATE TABLE heroes (
    guid            INTEGER PRIMARY KEY,
    account         INTEGER NOT NULL,
    name            TEXT NOT NULL,
    class           INTEGER NOT NULL,
    created         INTEGER NOT NULL,
    last_login      INTEGER NOT NULL,
    level           INTEGER NOT NULL,
    experience      INTEGER NOT NULL,
    copy            INTEGER NOT NULL,
    x               REAL NOT NULL,
    y               REAL NOT NULL,
    z               REAL NOT NULL,
    heading         REAL NOT NULL,
    quest           INTEGER NOT NULL,
    quest_accepted  INTEGER NOT NULL,
    quest_progress  INTEGER NOT NULL,
    title           INTEGER NOT NULL,
    pk_state        INTEGER NOT NULL,
    pk_value        INTEGER NOT NULL,
    client_data     BLOB
);

CREATE TABLE items (
    hero   INTEGER NOT NULL,
    item   INTEGER NOT NULL,
    count  INTEGER NOT NULL,
    worn   INTEGER NOT NULL,
    PRIMARY KEY (hero, item)
) WITHOUT ROWID;

CREATE TABLE factions (
    id    INTEGER PRIMARY KEY,
    name  TEXT NOT NULL
);

CREATE TABLE faction_members (
    hero       INTEGER PRIMARY KEY,
    faction    INTEGER NOT NULL,
    seniority  INTEGER NOT NULL   -- 0 is the chief
);

CREATE TABLE faction_enemies (
    faction  INTEGER NOT NULL,
    enemy    INTEGER NOT NULL,
    PRIMARY KEY (faction, enemy)
) WITHOUT ROWID;

CREATE TABLE marriages (
    suitor  INTEGER PRIMARY KEY,
    wooed   INTEGER NOT NULL,
    time    INTEGER NOT NULL
);
