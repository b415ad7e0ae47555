namespace Pawnhollow.Family;

/// <summary>
/// Moves local profiles with their saves into the signed-in account, as new profiles with other ids. Each new one is filled at once, or
/// deleted again: in an empty one, a sibling could begin to play on another computer.
/// </summary>
public sealed class LocalProfileMigrator(IProfileManager children, ISyncProfileManager sync, IProfileService service, IChildrenCloud cloud,
    IProfileSessionManager sessions, LoginStore store, FamilyProfileEditor editor, DefaultProfiles defaultProfiles,
    Func<IProfile, IProfileStateManager> createStateManager, IDataStorageManager storages, Game game, RoutineScope routineScope)
{
    /// <summary>
    /// Seconds in which no sibling on another computer can have found a new profile, begun to play there and uploaded a save.
    /// </summary>
    private const double SafeAge = 10;

    private Routine? migration;

    public event Action<ProfileMigrated>? Migrated;

    /// <summary>
    /// Moves all local profiles that are not in play. Does nothing while they may already be in the account of a parent who has yet to sign
    /// in, or they would be there twice.
    /// </summary>
    public async Task MigrateAll()
    {
        // Wait for an earlier migration: the launch may still be moving profiles into the previous account.
        while (migration is { IsRunning: true }) await Until(() => migration is not { IsRunning: true });
        if (store.Data.AwaitsParentLogin) return;
        migration = routineScope.Run(MigrateEach);
        // Closing the window must not leave a profile half moved.
        game.FinishBeforeExit(migration);
        await migration;
    }

    private async Task MigrateEach()
    {
        foreach (var child in children.ToArray())
        {
            if (MayMigrate(child)) await MigrateIfIdle(child);
        }
    }

    /// <summary>
    /// Returns whether the profile can move into the signed-in account. Check it again after each wait: another parent may have signed in, or the
    /// profile was deleted.
    /// </summary>
    private bool MayMigrate(IProfile child) => child.Account.Length == 0 && children.Contains(child) && !sessions.IsPlaying(child)
        && !(store.Data.IsStubUser && child.Find<FromDeletedAccount>() is not null);

    private async Task MigrateIfIdle(IProfile child)
    {
        try
        {
            if (!await defaultProfiles.RemoveIfUnused(child)) await Migrate(child);
        }
        catch (Exception exception) when (DefaultProfiles.IsTemporary(exception))
        {
            game.Log.Info($"{child} can't move into the account now: {exception.Message}");
        }
    }

    private async Task Migrate(IProfile child)
    {
        using var oldState = createStateManager(child);
        var name = child.Nickname;
        var newProfile = await FindInterrupted(child, oldState);
        if (!MayMigrate(child)) return;
        newProfile = newProfile is null ? await MigrateIntoNew(child, oldState) : await MoveSave(child, oldState, newProfile);
        Migrated.Raise(new ProfileMigrated(child, newProfile));
        // Keep a name that a parent has entered meanwhile.
        var isRenamed = child.Nickname != name;
        if (isRenamed) newProfile.Nickname = child.Nickname;
        await editor.SaveDetails(newProfile, child.Family, isRenamed);
        game.Log.Info($"Moved the local profile {child} into the account as {newProfile}");
    }

    /// <summary>
    /// Returns the new profile of an earlier migration that was interrupted, if it holds the save of this child. An empty one does not
    /// count, because a sibling may play there by now.
    /// </summary>
    private async Task<IProfile?> FindInterrupted(IProfile child, IProfileStateManager oldState)
    {
        if (child.Find<MigrationTarget>() is not { } target || children.Get(target.Id) is not { } other || other.Account != store.Data.UserId) return null;
        using var states = createStateManager(other);
        // Without a local save, ask the cloud: it may have one that was not downloaded yet.
        if (await states.GetState() is null) await sync.Synchronize(other);
        if (await states.GetState() is not { } there) return null;
        return HashOf(there) == target.File || HashOf(there) == HashOf(await oldState.GetState()) ? other : null;
    }

    private async Task<IProfile> MigrateIntoNew(IProfile child, IProfileStateManager oldState)
    {
        var begun = game.Calendar.GetUtcNow();
        // The capacity limits only what a parent adds. If a full account left this child out, the next family to log in here would get it.
        children.MakeRoomFor(children.Count + 1);
        var newProfile = await sync.SynchronizedCreate(child.Nickname);
        // Hide the new profile until it has the save.
        if (children.Contains(newProfile)) children.Remove(newProfile);
        try
        {
            var uploaded = await Upload(child, oldState, newProfile);
            return await MoveSave(child, oldState, newProfile, uploaded);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // Use the calendar: the game clock stops while the computer sleeps.
            await DeleteTarget(child, newProfile, isFresh: (game.Calendar.GetUtcNow() - begun).TotalSeconds is >= 0 and < SafeAge);
            throw;
        }
    }

    /// <summary>Uploads the save into the new profile, and throws if that has one by now. Returns null if there is nothing to upload.</summary>
    private async Task<(ICommit Here, IMetadataHolder There)?> Upload(IProfile child, IProfileStateManager oldState, IProfile newProfile)
    {
        var here = await oldState.GetState();
        oldState.ThrowIfInUse();
        if (here is null || !cloud.Knows(newProfile)) return null;
        child.Keep(new MigrationTarget { Id = newProfile.Id, File = HashOf(here) });
        children.Update(child);
        // After a power loss, the next try must recognise the new profile. Otherwise the child would be there twice.
        storages.PersistChanges();
        await Work(game.Data.Flush);
        ThrowIfAccountChanged(newProfile);
        var storage = cloud.StorageOf(newProfile);
        return (here, await storage.Service.Create(new CreateRequest { File = here.Data, Metadata = here.GetUnmanagedMetadata() }, storage.PathOfState));
    }

    /// <summary>Stores the save under the new id, and only then removes the old profile.</summary>
    private async Task<IProfile> MoveSave(IProfile child, IProfileStateManager oldState, IProfile newProfile,
        (ICommit Here, IMetadataHolder There)? uploaded = null)
    {
        ThrowIfAccountChanged(newProfile);
        using (var newState = createStateManager(newProfile))
        {
            if (await oldState.GetState() is { } here && HashOf(here) != HashOf(await newState.GetState())) await newState.SetState(here);
            if (uploaded is { } known) newState.MarkSynced(known.Here, known.There);
        }
        await Work(game.Data.Flush);
        // Servers and disks take their time, so check again that nothing has changed.
        oldState.ThrowIfInUse();
        ThrowIfAccountChanged(newProfile);
        if (!children.Contains(newProfile))
        {
            children.MakeRoomFor(children.Count + 1);
            children.Add(newProfile);
        }
        if (child.Equals(children.Current)) children.Current = newProfile;
        await oldState.SetState(null);
        if (!children.Contains(child)) throw new ProfileStateSynchronizationException(child, "The profile was deleted meanwhile.");
        children.Replace(child, newProfile);
        return children.Get(newProfile.Id)!;
    }

    private void ThrowIfAccountChanged(IProfile newProfile)
    {
        if (newProfile.Account != store.Data.UserId) throw new OperationCanceledException("Another account was signed in meanwhile.");
    }

    /// <summary>
    /// Deletes the new profile again, unless a sibling has already begun to play there on another computer. If that fails, it stays empty
    /// and is not reused, because a sibling may still begin there.
    /// </summary>
    private async Task DeleteTarget(IProfile child, IProfile newProfile, bool isFresh)
    {
        try
        {
            await sync.DeleteHere(newProfile);
            if (await HasSaveOfSibling(child, newProfile, isFresh)) game.Log.Info($"A sibling plays in {newProfile} by now, so the profile stays");
            else await service.Delete(newProfile);
        }
        catch (ServiceException exception)
        {
            game.Log.Info($"Could not delete the unused profile {newProfile} from the account: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>
    /// Returns whether the cloud has a save in the new profile that is not from this child. If the cloud does not answer, throws unless the
    /// profile is fresh.
    /// </summary>
    private async Task<bool> HasSaveOfSibling(IProfile child, IProfile newProfile, bool isFresh)
    {
        if (!cloud.Knows(newProfile)) return false;
        try
        {
            var storage = cloud.StorageOf(newProfile);
            if (await storage.Service.Find(storage.PathOfState) is null) return false;
            var there = await storage.Service.Read(storage.PathOfState);
            return HashOf(new Commit(there.File, there.Metadata)) != child.Find<MigrationTarget>()?.File;
        }
        catch (CloudStorageExceptionBase) when (isFresh)
        {
            return false;
        }
    }

    private static string HashOf(ICommit? state) => state is null ? "" : CloudStorageUtility.CalculateBase64EncodedMD5(state.Data);
}
