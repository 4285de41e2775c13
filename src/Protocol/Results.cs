/*
 * Fixes the numbers that stand for errors and logout reasons. Each member has its value written
 * out, so inserting or reordering members does not shift the others.
 */
namespace Protocol;

/// <summary>The values of <c>XErrorInfo.id</c>. The scripts turn them into sentences, so a number never changes its meaning.</summary>
public enum ErrorId
{
    /// <summary>
    /// Also what an unset ErrorId holds, so zero cannot stand for a failure.
    /// </summary>
    None = 0,
    InvalidAccountName = 1,
    InvalidPassword = 2,
    WrongPassword = 3,
    LoginRefused = 4,
    TooManyAttempts = 5,
    UnknownSession = 6,
    QueueFull = 7,
    NotAllowedNow = 8,
    ServerFault = 9,
    CannotSave = 10,
    NameEmpty = 20,
    NameTooLong = 21,
    NameInvalid = 22,
    NameTaken = 23,
    InvalidCharacterType = 24,
    TooManyCharacters = 25,
    NoSuchCharacter = 26,

    /// <summary>
    /// The values run in blocks from 0, 20, 40 and 80; the gaps leave numbers free beside related
    /// errors.
    /// </summary>
    NotNow = 40,
    LevelTooLow = 41,
    NoSuchPlace = 42,
    LineFull = 43,
    TooFarAway = 44,
    NoSuchItem = 45,
    CannotRideHere = 46,
    NoSuchQuest = 47,
    WrongPlace = 48,
    Gone = 49,
    TakenBySomebody = 50,

    NotThere = 80,
    OfferLapsed = 81,
    NoTeam = 82,
    AlreadyInTeam = 83,
    TeamFull = 84,
    NotLeader = 85,
    NoFaction = 86,
    AlreadyInFaction = 87,
    FactionFull = 88,
    NotACouple = 89,
    AlreadyMarried = 90,
    JustAsked = 91,
}

/// <summary>The values of <c>S2C_UserLogout.logoutReason</c>.</summary>
public enum LogoutReason
{
    Requested = 0,
    LoggedInElsewhere = 1,
    Kicked = 2,
}
