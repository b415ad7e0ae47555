namespace Pawnhollow.Family;

/// <summary>
/// Makes sure that there is always a profile that can play: without an account, or while no server answers, a local placeholder. When the
/// account returns its profiles, a placeholder that was never played is deleted, and the previous profile is selected again.
/// </summary>
public sealed class DefaultProfiles(IProfileManager children, ISyncProfileManager sync, ProfileCreator creator, Players players, UnnamedProfiles unnamed,
    FamilyLoginAccessController login, LocalProfileUploader uploader, LaunchSettings settings, Game game, RoutineScope routineScope)
{
    /// <summary>The anonymous account that was last asked for a first profile.</summary>
    private string requestedFrom = "";

    /// <inheritdoc cref="ProfileCreator.Chosen"/>
    public IProfile? Chosen
    {
        get => creator.Chosen;
        set
        {
            creator.Chosen = value;
            if (value is not null) players.Confirm(value);
        }
    }

    /// <inheritdoc cref="UnnamedProfiles.DefaultName"/>
    public string Name => unnamed.DefaultName;

    private string RandomAvatar => Avatars.Choose(game.Random, children.Select(child => child.Family.EmoteId));

    /// <summary>
    /// Returns the profile that plays from now on: the last player, else the first in the list, else a new one with a random avatar. First
    /// deletes placeholders that are no longer needed, see <see cref="RemoveIfUnused"/>.
    /// </summary>
    public async Task<IProfile> EnsureActiveProfile()
    {
        await RemoveAllUnused();
        if (children.Count == 0) await CreateWithTimeout();
        var child = players.Current ?? AddPlaceholder();
        children.Current = child;
        return child;
    }

    /// <summary>Creates a profile with the default name and a random avatar. It is local until an account takes it in.</summary>
    /// <param name="id">Id of its save, if it has one already.</param>
    public Profile Create(string? id = null) =>
        new(id ?? creator.NewLocalId, Name, new ProfileMetadata { EmoteId = RandomAvatar }, new UnsentChange());

    /// <summary>Adds a local placeholder.</summary>
    public Profile AddPlaceholder()
    {
        var child = Create();
        child.Keep(new PlaceholderFor { Id = children.CurrentId, RequestedFrom = requestedFrom });
        children.Add(child);
        return child;
    }

    /// <summary>Returns whether uploading or deleting a profile may succeed later: it is being played, or its file is unavailable.</summary>
    internal static bool IsTemporary(Exception failure) =>
        failure is ProfileStateSynchronizationException or IOException or UnauthorizedAccessException;

    /// <summary>Deletes all placeholders that were never played. One that can't be deleted now does not hold up the others.</summary>
    private async Task RemoveAllUnused()
    {
        foreach (var child in children.ToArray())
        {
            try
            {
                await RemoveIfUnused(child);
            }
            catch (Exception exception) when (IsTemporary(exception))
            {
                game.Log.Info($"{child} may be an unused placeholder, but it can't be deleted now: {exception.Message}");
            }
        }
    }

    /// <summary>
    /// Deletes the profile if it is a placeholder that was never played or chosen, and the signed-in account has another profile here. Keeps it
    /// while its game is loading.
    /// </summary>
    public async Task RemoveIfUnused(IProfile child)
    {
        var (account, placeholder) = (login.CurrentUserId, child.Find<PlaceholderFor>());
        // A visitor leaves all profiles here.
        if (child.IsExcludedFrom(account)) return;
        // A placeholder that was renamed stays.
        if (child.Account.Length > 0 || !unnamed.HasDefaultName(child)) return;
        if (account.Length == 0 || children.All(other => other.Account != account)) return;
        // Check the choice last, because the child may choose while the file is read.
        if (await sync.HasProgress(child) || child.Equals(Chosen) || child.Equals(sync.Starting)) return;
        if (child.Equals(children.Current) && placeholder is not null && children.Get(placeholder.Id) is { } replaced)
            children.Current = replaced;
        await sync.DeleteHere(child);
    }

    /// <summary>
    /// Creates the first profile in the account. If the answer takes too long, a placeholder plays meanwhile, and takes the place of the new
    /// profile.
    /// </summary>
    private async Task CreateWithTimeout()
    {
        var work = routineScope.Run(async () =>
        {
            try
            {
                // Fetch the profiles first, because the account may have some that this computer does not know yet.
                await creator.RefreshProfiles(isAwaited: false);
                if (children.Count == 0)
                {
                    requestedFrom = login.CurrentUserIsStubUser ? login.CurrentUserId : "";
                    await creator.CreateProfile(Name, RandomAvatar);
                }
                await uploader.UploadAll(RemoveIfUnused);
            }
            catch (Exception exception) when (IsServiceFailure(exception))
            {
                game.Log.Info($"Could not create the first profile in the account: {exception.Message}");
            }
        });
        await Until(() => !work.IsRunning, settings.ChildTimeout);
    }

    private static bool IsServiceFailure(Exception exception) =>
        exception is ServiceException or ProfileException or OperationCanceledException;
}
