namespace Pawnhollow.Family;

/// <summary>
/// Adds local profiles with their progress to the signed-in account, also while they are in play. A profile keeps its id on this computer,
/// and gets another one in the account.
/// </summary>
public sealed class LocalProfileUploader(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, IProfileService service,
    IChildrenCloud cloud, IProfileSessionManager sessions, PendingDeletions deletions, LoginStore store, ProfileCreator creator,
    Func<IProfile, IProfileStateManager> createStateManager, ProfileFiles files, Screens screens, Game game, RoutineScope routineScope) : IStartable
{
    /// <summary>
    /// Seconds in which no sibling on another computer can have found a new profile, begun to play there and uploaded a save.
    /// </summary>
    private const double SafeAge = 10;

    /// <summary>Text key of the notice for the next adult when a profile that was deleted on another computer is back.</summary>
    private const string Returned = "kept-child";

    private Routine? upload;

    private bool IsBusy => upload is { IsRunning: true } || creator.IsAdding;

    /// <summary>Tries again whenever a child leaves the game, because it may have begun after the login.</summary>
    public void Start() => game.Scenes.SceneUnloaded += scene =>
    {
        if (scene.Name == nameof(ProfileContext)) _ = routineScope.Run(TryUploadAll);
    };

    /// <summary>
    /// Adds all local profiles. Does nothing while they may already be in the account of a parent who has yet to sign in, or they would be
    /// there twice.
    /// </summary>
    /// <param name="prepare">Called before each upload; may delete the profile.</param>
    public async Task UploadAll(Func<IProfile, Task>? prepare = null)
    {
        // Wait for an earlier upload: the launch may still be adding profiles to the previous account.
        while (IsBusy) await Until(() => !IsBusy);
        if (store.Data.AwaitsParentLogin) return;
        upload = routineScope.Run(() => UploadEach(prepare));
        // Closing the window must not leave an empty profile in the account.
        game.FinishBeforeExit(upload);
        await upload;
    }

    /// <summary>Like <see cref="UploadAll"/>, but logs a service error instead of throwing it, because the next attempt may succeed.</summary>
    public async Task TryUploadAll()
    {
        try
        {
            if (children.Any(MayUpload)) await UploadAll();
        }
        catch (ServiceException exception)
        {
            game.Log.Info($"Could not add the local profiles to the account. The next start tries again: {exception.GetBaseException().Message}");
        }
    }

    private async Task UploadEach(Func<IProfile, Task>? prepare)
    {
        foreach (var child in children.ToArray())
        {
            try
            {
                if (prepare is not null) await prepare(child);
                if (MayUpload(child)) await Upload(child);
            }
            catch (Exception exception) when (DefaultProfiles.IsTemporary(exception))
            {
                game.Log.Info($"{child} can't be added to the account now: {exception.Message}");
            }
            catch (ServiceException exception) when (ServiceFaults.IsPermanent(exception))
            {
                // The account may refuse the name of one child. That must not hold up the others.
                game.Log.Info($"The account has refused {child}, which stays local: {exception.GetBaseException().Message}");
            }
            finally
            {
                sync.IsUploading = false;
            }
        }
    }

    private bool MayUpload(IProfile child) => service.Account.Length > 0 && child.Account.Length == 0 && children.Contains(child)
        && !child.IsExcludedFrom(service.Account) && child.Find<DeletedElsewhere>()?.Day != archive.Today
        && !(store.Data.IsStubUser && child.Find<FromDeletedAccount>() is not null);

    private async Task Upload(IProfile child)
    {
        var account = service.Account;
        var request = child.Find<UnansweredRequest>();
        if (request is not null || child.Find<FromDeletedAccount>() is not null || child.Find<DeletedElsewhere>() is not null)
        {
            // If the account has the child already, it joins as soon as the list names it.
            await creator.RefreshProfiles(isAwaited: false);
            if (!MayUpload(child)) return;
        }
        if (request is not null)
        {
            var hasNamesake = children.Any(other => other.Account == account && other.Nickname == child.Nickname);
            child.Keep(new UnansweredRequest { Account = account, HasNamesake = hasNamesake });
            children.Update(child);
        }
        sync.IsUploading = true;
        using var states = createStateManager(child);
        var state = await states.GetState();
        // The child sees the title with a placeholder, and may still choose another profile.
        if (state is null && child.Find<PlaceholderFor>() is not null && children.Any(other => other.Account == account)) return;
        var uploaded = state is null ? null : await FindUploaded(child, state, states);
        // A list may have connected the child with its profile in the account meanwhile.
        if (uploaded is null && !MayUpload(child)) return;
        var there = uploaded ?? await Create(child, account, state, states);
        ThrowIfAccountChanged(account);
        if (!MayUpload(child))
        {
            // A parent has deleted the child meanwhile, or the account has listed it under its previous id.
            deletions.DeleteInBackground(there, states.SyncedHash);
            return;
        }
        await sync.Join(child, there);
        child.Forget<FromDeletedAccount>();
        if (child.Find<DeletedElsewhere>() is not null) screens.Notices.Add(Returned, NameValidator.Shorten(child.Nickname), account);
        child.Forget<DeletedElsewhere>();
        if (uploaded is null) child.Keep(new UnsentChange());
        game.Log.Info($"Added the local profile {child} to the account as {there.IdInAccount}");
        await sync.TryUpdate(child);
    }

    /// <summary>Returns the profile to which an earlier attempt has uploaded this child's save, if the game has ended before the answer.</summary>
    private async Task<IProfile?> FindUploaded(IProfile child, ICommit state, IProfileStateManager states)
    {
        // A profile that was separated from that of a sibling must not join it again. Both have earlier saves in common.
        var former = child.Find<ProfileAccount>() is { ProfileId.Length: > 0 } ? files.FindIdInAccount(child) : null;
        // An upload that is still unfinished was begun after the last reset.
        var generation = new ProgressionCommit(state).Version;
        foreach (var other in children.Where(other => !other.Equals(child) && other.IdInAccount != former && other.Nickname == child.Nickname
            && cloud.Knows(other) && !sessions.IsPlaying(other)).ToArray())
        {
            using var others = createStateManager(other);
            try
            {
                var there = await FindSave(other) is { } found ? new ProgressionCommit(new Commit(found.Metadata)) : null;
                if (there?.Version == generation && await others.IsFullyUploaded()
                    && states.Compare(state, there) is 0 or ICommit.LaterVersionOfOther) return other;
            }
            catch (CloudStorageBackendException exception) when (ServiceFaults.Of(exception) == ServiceFault.Refused)
            {
                // One profile without access must not hold up the others.
            }
        }
        return null;
    }

    /// <summary>Returns the metadata of the save that a profile has in the cloud, or null.</summary>
    private Task<MetadataResult?> FindSave(IProfile there)
    {
        var storage = cloud.StorageOf(there);
        return storage.Service.Find(storage.PathOfState);
    }

    /// <summary>
    /// Creates a profile in the account and uploads the save. If this game has asked for one before and missed the answer, uses that. In a
    /// parent's account only if it has no avatar yet, because a sibling may play with it on another computer.
    /// </summary>
    private async Task<IProfile> Create(IProfile child, string account, ICommit? state, IProfileStateManager states)
    {
        var unused = child.Find<PlaceholderFor>()?.RequestedFrom == account || child.Find<UnansweredRequest>() is { HasNamesake: true }
            ? await creator.FindUnused(child.Nickname, mayHaveAvatar: store.Data.IsStubUser)
            : null;
        ThrowIfAccountChanged(account);
        // A sibling must not begin to play with it during the upload. If that fails, the next list brings it back.
        if (unused is not null) await sync.DeleteHere(unused);
        // Use the calendar: the game clock stops while the computer sleeps.
        var created = game.Calendar.GetUtcNow();
        var there = unused ?? await service.Create(child.Nickname);
        ThrowIfAccountChanged(account);
        there.AssignTo(account);
        if (state is null || !cloud.Knows(there)) return there;
        try
        {
            states.MarkSending(state);
            // After a power loss, the next attempt must recognise the save. Otherwise the child would be there twice.
            await Work(game.Data.Flush);
            ThrowIfAccountChanged(account);
            var storage = cloud.StorageOf(there);
            var request = new CreateRequest { File = state.Data, Metadata = state.GetUnmanagedMetadata() };
            states.MarkSynced(state, await storage.Service.Create(request, storage.PathOfState));
            return there;
        }
        // A profile that was requested by name stays: the next list connects it with this child, who may play there on another computer already.
        catch (CloudStorageExceptionBase) when (unused is null && child.Find<UnansweredRequest>() is not { HasNamesake: false })
        {
            if (await DeleteUnlessFilled(there, created) is { } save && states.Compare(state, new Commit(save.Metadata)) == 0) return there;
            throw;
        }
    }

    /// <summary>
    /// Deletes a new profile whose upload has failed: a sibling could begin to play there on another computer. If that fails, it stays and is
    /// not used. Returns the metadata of its save if there is one, because only the response got lost, or a sibling has begun already.
    /// </summary>
    private async Task<MetadataResult?> DeleteUnlessFilled(IProfile there, DateTimeOffset created)
    {
        try
        {
            if (await FindSaveOrNull() is { } save) return save;
            await sync.DeleteHere(there);
            await service.Delete(there);
        }
        catch (ServiceException exception)
        {
            game.Log.Info($"Could not delete the unused profile {there} from the account: {exception.GetBaseException().Message}");
        }
        return null;

        async Task<MetadataResult?> FindSaveOrNull()
        {
            try
            {
                return await FindSave(there);
            }
            catch (CloudStorageExceptionBase) when ((game.Calendar.GetUtcNow() - created).TotalSeconds is >= 0 and < SafeAge)
            {
                return null;
            }
        }
    }

    private void ThrowIfAccountChanged(string account)
    {
        if (service.Account != account) throw new OperationCanceledException("Another account was signed in meanwhile.");
    }
}
