using System.Globalization;

namespace Server;

/// <summary>
/// The login server: it trades a password for the gateway's address and a session key. An unknown account is made with the
/// password that it first comes with. The schema has no request for this, so the gateway's serves.
/// </summary>
internal sealed class LoginService(
    ServerOptions options, AccountStore accounts, SessionTable sessions, LobbyThread lobby, TestSwitches switches, int gatewayPort)
    : ILinkService
{
    private const int LongestPassword = 128;

    // The other cores are for those who are playing.
    private readonly HashQueue _hashes = new(lobby, mostAtOnce: Math.Max(1, Environment.ProcessorCount / 2));

    public async Task HandleAsync(Link link, object request)
    {
        if (request is not C2S_ConnectGateway login)
        {
            return;
        }

        string name = login.account ?? "";
        var result = await CheckAsync(link, name, login.sessionKey ?? "");
        var answer = new XErrorInfo { id = (int)result };
        if (result == ErrorId.None)
        {
            answer.errParams.Add(options.PublicHost ?? link.LocalAddress.ToString());
            answer.errParams.Add(gatewayPort.ToString(CultureInfo.InvariantCulture));
            answer.errParams.Add(sessions.IssueKey(accounts.Find(name)!));
            link.Retire();
        }

        link.Send(new S2C_ConnectGateway { error = answer });
    }

    private async Task<ErrorId> CheckAsync(Link link, string name, string password)
    {
        if (switches.RefuseLogin)
        {
            return ErrorId.LoginRefused;
        }

        if (!Names.IsAccountName(name))
        {
            return ErrorId.InvalidAccountName;
        }

        if (password.Length is 0 or > LongestPassword)
        {
            return ErrorId.InvalidPassword;
        }

        if (accounts.Find(name) is null)
        {
            if (await _hashes.RunAsync(link, () => PasswordHash.Of(password, options.PasswordIterations)) is not { } hash)
            {
                return ErrorId.LoginRefused;
            }

            // Somebody else may have taken the name meanwhile; then their password holds.
            if (accounts.Find(name) is null)
            {
                return await accounts.CreateAsync(name, hash) ? ErrorId.None : ErrorId.CannotSave;
            }
        }

        return await VerifyAsync(link, accounts.Find(name)!, password);
    }

    private async Task<ErrorId> VerifyAsync(Link link, Account account, string password)
    {
        if (!account.Attempts.TryBegin(link.RemoteAddress, options.Clock.GetUtcNow()))
        {
            return ErrorId.TooManyAttempts;
        }

        if (await _hashes.RunAsync(link, () => account.Password.Matches(password) ? account : null) is null)
        {
            return ErrorId.WrongPassword;
        }

        account.Attempts.NoteSuccess(link.RemoteAddress);
        return ErrorId.None;
    }
}
