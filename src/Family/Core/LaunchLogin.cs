namespace Pawnhollow.Family;

/// <summary>
/// Makes sure at the launch that an account is signed in: the previous one, the one that a link names, one that another game here uses, or
/// a new anonymous one.
/// </summary>
public sealed class LaunchLogin(FamilyLoginAccessController login, LoginStore store, SharedKeystore keystore, SharedLoginMenu menu, LaunchLink link,
    LaunchQuestions questions, AnonymousAccount account, IProfileManager children, UnnamedProfiles unnamed, Log log)
{
    private readonly HashSet<string> offered = [];

    /// <summary>Id of the account that was signed in when the launch began.</summary>
    private string initialAccount = "";

    /// <summary>Whether a parent has signed in during this launch.</summary>
    public bool HasNewParent => login.HasNamedAccount && login.CurrentUserId != initialAccount;

    /// <summary>Remembers the current account, and repairs its login if the device secret is missing.</summary>
    public void Begin()
    {
        initialAccount = login.CurrentUserId;
        if (login.LoggedIn && store.Data.DeviceSecret.Length == 0) RepairDeviceSecret(store.Data);
    }

    /// <summary>Makes sure that an account is signed in, if necessary a new anonymous one. Without a server, none may be signed in afterwards.</summary>
    public async Task Verify()
    {
        var sharedUsers = await keystore.GetUsers();
        await FollowLink(sharedUsers);
        if (!login.LoggedIn || login.CurrentUserIsStubUser) await OfferSharedAccounts(sharedUsers);
        if (login.LoggedIn) return;
        await Try(() => account.SignIn());
    }

    /// <summary>Refreshes an expired token. If the server refuses that, another account is tried.</summary>
    public async Task VerifyToken()
    {
        if (!login.LoggedIn || !login.TokenExpired) return;
        try
        {
            await login.RefreshToken();
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            await Verify();
        }
    }

    /// <summary>
    /// Fetches the user data of the account, unless it has signed in during this launch. If its login has ended, another account is tried.
    /// </summary>
    public async Task Refresh()
    {
        if (login.CurrentUserId != initialAccount) return;
        await Try(() => login.RefreshUser());
        if (!login.LoggedIn) await Verify();
    }

    /// <summary>
    /// Signs in to the account that the link of another game names, if it is on this computer. Only an adult may change the account, so the
    /// link is ignored if another one was signed in. That of a parent signs in only where nobody has played, and no parent has declined an account or logged
    /// out.
    /// </summary>
    private async Task FollowLink(SharedLoginUsersList sharedUsers)
    {
        if (link.UserId is not { } id || id == login.CurrentUserId) return;
        if (initialAccount.Length > 0 || login.LoggedIn || children.Any(child => child.HasParent))
            log.Info("The link names an account, but this computer uses another one.");
        else if (sharedUsers.All.FirstOrDefault(user => user.Uuid == id) is not { } linkedUser)
            log.Info("The link names an account that is not on this computer.");
        else if (linkedUser.IsStubUser || store.Data.Declined.Count == 0 && children.All(unnamed.IsUnused))
            await Try(() => login.Login(linkedUser));
    }

    /// <summary>Offers the accounts of other games on this computer, one after the other. Each is offered only once.</summary>
    private async Task OfferSharedAccounts(SharedLoginUsersList sharedUsers)
    {
        // The anonymous account has got a name in another game, so no question is needed.
        if (sharedUsers.Users.Find(user => user.Uuid == login.CurrentUserId) is { } namedUser
            && await Try(() => login.Login(namedUser)) is null) return;
        // The link has named an account already, so don't offer others.
        if (login.LoggedIn && link.UserId is not null) return;
        var others = sharedUsers.Users.FindAll(user => !store.HasDeclined(user.Uuid) && !offered.Contains(user.Uuid));
        if (others.Count == 0 || !questions.IsInFront) return;
        // On a new computer there is nothing to protect yet.
        var needsAdult = children.Count > 0 || store.Data.Declined.Count > 0;
        await menu.Open(others.Where(user => offered.Add(user.Uuid)), AskAdult);

        // A child who does not pass the gate has declined the account.
        async Task<bool?> AskAdult(Sheet<bool> question)
        {
            var answer = await questions.Ask(question);
            if (answer == true && needsAdult && question is AccountFound) answer = await questions.Ask(new YearOfBirthGate());
            return answer;
        }
    }

    /// <summary>
    /// Copies the device secret from the token. If the token has none either, only the other games of the family can't sign in to the account, so
    /// it stays signed in here.
    /// </summary>
    private void RepairDeviceSecret(StoredLogin data)
    {
        if (string.IsNullOrWhiteSpace(data.Token.DeviceSecret))
        {
            log.Info("User has lost their device secret!");
            return;
        }
        (data.DeviceSecret, data.IdToken) = (data.Token.DeviceSecret, data.Token.IdToken);
        store.Save();
        log.Info("User has not yet lost their device secret. Saving it.");
    }

    /// <summary>Runs a login step. Returns its error, or null if there was none.</summary>
    private async Task<Exception?> Try(Func<Task> work)
    {
        try
        {
            await work();
            return null;
        }
        catch (LoginAccessException exception)
        {
            log.Info($"{exception.Message}: {exception.GetBaseException().Message}");
            return exception;
        }
    }
}
