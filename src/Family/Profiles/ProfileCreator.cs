namespace Pawnhollow.Family;

/// <summary>
/// Adds profiles to the account without duplicates: if the response to an earlier request was lost, it uses the profile that this request has
/// created on the server.
/// </summary>
public sealed class ProfileCreator(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, AnonymousAccount account,
    FamilyLoginAccessController login, FamilyProfileEditor editor, BackendSettings backend, UnnamedProfiles unnamed, Screens screens, Game game,
    RoutineScope routineScope)
{
    /// <summary>Text key of the notice for the next adult when the account has refused a profile.</summary>
    private const string Refused = "late-child";

    /// <summary>Names that an account was asked for without an answer since the launch.</summary>
    private readonly HashSet<string> unanswered = [];
    private int runningRequests;

    /// <summary>Whether an account is being asked for a profile. Another request for the same child would add it twice.</summary>
    public bool IsAdding => runningRequests > 0;

    /// <summary>
    /// The profile whose avatar was tapped last. It is not deleted, even if it was never played: otherwise a sibling's game would start.
    /// </summary>
    public IProfile? Chosen { get; set; }

    /// <summary>
    /// The id of a profile that was local at first begins with this. The profile keeps its id when it joins an account, so the id does not
    /// tell whether it is still local.
    /// </summary>
    internal string LocalIdPrefix => $"{backend.KeyOf(Profile.FallbackId)}-";

    /// <summary>A random id, because an archived profile may come back.</summary>
    internal string NewLocalId => $"{LocalIdPrefix}{Guid.NewGuid():N}";

    /// <summary>
    /// Adds a profile. If that fails while the parent waits, it throws, and no profile was added. If the parent stops waiting or closes the game,
    /// adds a local profile at once, which joins the account later.
    /// </summary>
    /// <param name="pendingOperation">The operation that the parent waits for.</param>
    public async Task<IProfile> Add(ProfileInput input, PendingOperation? pendingOperation = null)
    {
        var details = DetailsOf(input);
        IProfile? local = null;
        game.Quitting += AddLocally;
        pendingOperation?.Abandoned += AddLocally;
        runningRequests++;
        try
        {
            await account.Ensure(pendingOperation?.Token ?? default);
            // The account may add the profile even if its response gets lost, so the request can't be cancelled any more.
            pendingOperation?.Commit();
            // On a new computer, the account may have the child although its list has not arrived yet.
            var wasAsked = !unanswered.Add(input.Name) || login.HasNamedAccount && children.All(child => child.Account != login.CurrentUserId);
            if (wasAsked) await RefreshProfiles(isAwaited: true);
            var created = await CreateProfile(input.Name, details.EmoteId, details.Birthday, wasAsked, () => local is null ? null : children.Get(local.Id));
            unanswered.Remove(input.Name);
            if (local is null || created.Equals(local)) return created;
            // Another child may have begun to play with the new profile, here or on another computer. Then keep both.
            if (await HasProgressAnywhere(created)) return local;
            if (!children.Contains(local)) await editor.Delete(created);
            else if (local.Account.Length == 0) await sync.Join(local, created);
            return local;
        }
        catch (ServiceException exception) when (local is not null && ServiceFaults.IsPermanent(exception))
        {
            screens.Notices.Add(Refused, NameValidator.Shorten(input.Name), login.CurrentUserId);
            throw;
        }
        finally
        {
            runningRequests--;
            game.Quitting -= AddLocally;
            pendingOperation?.Abandoned -= AddLocally;
        }

        // A list of the account may have added the profile before the answer.
        void AddLocally() => local ??= FindByName(input.Name) ?? AddLocal(input.Name, details, login.CurrentUserId);
    }

    /// <summary>Adds a local profile that stays out of the signed-in account, because its parent only visits.</summary>
    public IProfile AddBesideVisitor(ProfileInput input)
    {
        login.ConfirmVisitor();
        var child = AddLocal(input.Name, DetailsOf(input), askedAccount: "");
        child.ExcludeFrom(login.CurrentUserId);
        children.Update(child);
        return child;
    }

    /// <summary>
    /// Assigns an unplayed profile to the visitor's account, or to the family that lives here. Called when a parent names it for a new child.
    /// </summary>
    /// <param name="joinsAccount">Whether the child belongs to the visitor.</param>
    public void Assign(IProfile child, bool joinsAccount)
    {
        if (!joinsAccount) login.ConfirmVisitor();
        if (joinsAccount) child.ExcludeFrom("");
        else if (!child.IsExcludedFrom(login.CurrentUserId))
        {
            children.Separate(child);
            child.ExcludeFrom(login.CurrentUserId);
        }
        children.Update(child);
    }

    /// <summary>Adds a local profile that an account was asked for.</summary>
    /// <param name="askedAccount">Id of that account; empty if there was none.</param>
    public IProfile AddLocal(string name, ProfileMetadata details, string askedAccount)
    {
        var child = new Profile(NewLocalId, name, details, UnsentChange.None);
        // A child of the default name may be a sibling from another computer.
        if (askedAccount.Length > 0 && name != unnamed.DefaultName) child.Keep(new UnansweredRequest { Account = askedAccount });
        children.MakeRoomFor(children.Count + 1);
        children.Add(child);
        return child;
    }

    private ProfileMetadata DetailsOf(ProfileInput input) => new() { EmoteId = input.Face, Birthday = editor.BirthdayOf(input.Age) };

    /// <summary>
    /// Adds a profile to the account, or uses the one that an earlier request has added. Throws if that fails. Avatar and birthday are sent
    /// in the background.
    /// </summary>
    /// <param name="wasAsked">
    /// Whether the account was asked for this profile before. Then the child may have played on another computer, and keeps the avatar from
    /// there.
    /// </param>
    public async Task<IProfile> CreateProfile(
        string nickname, string face, IReadOnlyList<int>? birthday = null, bool wasAsked = false, Func<IProfile?>? findLocal = null)
    {
        var unplayed = await FindUnused(nickname);
        var played = unplayed is null && wasAsked ? FindByName(nickname) : null;
        var child = unplayed ?? played ?? await sync.SynchronizedCreate(nickname, findLocal);
        // Keep avatar and birthday of a profile that was played or edited before, or that a local one stands for.
        var known = played is null && child.Find<ProfileEditTime>() is null && child.Find<UnsentChange>() is null ? new ProfileMetadata() : child.Family;
        // The account has the profile, so the parent need not wait for the rest.
        _ = routineScope.Run(() => editor.SaveDetails(child, new ProfileMetadata
        {
            EmoteId = known.EmoteId.Length > 0 ? known.EmoteId : face,
            Birthday = known.Birthday.Count > 0 ? known.Birthday : birthday ?? [],
        }));
        return child;
    }

    /// <summary>
    /// Fetches the profiles of the account before another one is added, because an earlier request may have added it already. Throws if the
    /// account lists none although it had some today: it may have lost them for a moment, and the new one would be a duplicate.
    /// </summary>
    /// <param name="isAwaited">Whether a parent waits. Then an empty list is accepted, so that a mere doubt does not stop the parent.</param>
    public async Task RefreshProfiles(bool isAwaited, CancellationToken token = default)
    {
        var account = login.CurrentUserId;
        var named = await sync.Synchronize(token, (_, _) => true);
        ThrowIfAccountChanged(account);
        if (named.Count == 0 && !isAwaited && (children.Any(child => child.Account == account) || archive.HasNewlyMissing(account)))
            throw new UnreadableAnswerException($"The account {account} lists no profiles, though it had some today.");
    }

    /// <summary>Returns the profile of this name that an earlier request has added, if it was never played.</summary>
    public async Task<IProfile?> FindUnused(string nickname, bool mayHaveAvatar = true)
    {
        foreach (var other in children.Where(other => IsNamesake(other, nickname) && (mayHaveAvatar || other.Family.EmoteId.Length == 0)).ToArray())
        {
            if (!await HasBegun(other) && !other.Equals(Chosen)) return other;
        }
        return null;
    }

    /// <summary>Returns whether a child has played, here or on another computer. Throws if the cloud does not answer.</summary>
    public async Task<bool> HasProgressAnywhere(IProfile child)
    {
        try
        {
            await sync.Synchronize(child);
        }
        catch (SynchronizationException exception) when (SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(exception) is not null)
        {
            // The profile was played in a newer version of the game.
            return true;
        }
        if (!children.Contains(child)) throw new OperationCanceledException($"{child} has left the list meanwhile.");
        return await HasBegun(child);
    }

    private async Task<bool> HasBegun(IProfile child)
    {
        var account = login.CurrentUserId;
        var hasBegun = await sync.HasProgress(child);
        ThrowIfAccountChanged(account);
        return hasBegun;
    }

    /// <summary>Throws if another account has signed in meanwhile, because that must not get the profile of another parent.</summary>
    private void ThrowIfAccountChanged(string account)
    {
        if (login.CurrentUserId != account) throw new LoginAccessException("Another account has signed in during the search for the profile.");
    }

    /// <summary>Returns the profile of this name, even if it was played on another computer since.</summary>
    private IProfile? FindByName(string nickname) => children.FirstOrDefault(other => IsNamesake(other, nickname));

    private bool IsNamesake(IProfile other, string nickname) => other.Account == login.CurrentUserId && other.Nickname == nickname;
}
