namespace Pawnhollow.Family;

/// <summary>
/// Brings children who live on this computer alone into the account that is signed in, with all that they have found. The place that is made there for
/// a child is filled at once, or taken back: in an empty one a sibling could begin to play on another computer.
/// </summary>
public sealed class LocalProfileMigrator(IProfileManager children, ISyncProfileManager sync, IProfileService service, IChildrenCloud cloud,
    IProfileSessionManager sessions, LoginStore store, FamilyProfileEditor editor, DefaultProfiles defaultProfiles, DataFolder folder,
    Func<IProfile, IProfileStateManager> createStateManager, Game game, RoutineScope routineScope, Log log)
{
    private Routine? joining;

    public event Action<ProfileMigrated>? Migrated;

    /// <summary>
    /// They belong to it from now on. A child who plays just now is not disturbed, and one who may be in the account of its parent already waits for
    /// that: else it would be there twice.
    /// </summary>
    public async Task MigrateAll()
    {
        // The start may still be at it, for the account before.
        while (joining is { IsRunning: true }) await Until(() => joining is not { IsRunning: true });
        if (store.Data.AwaitsParentLogin) return;
        joining = routineScope.Run(JoinAll);
        // Whoever closes the window leaves no child half way.
        game.FinishBeforeExit(joining);
        await joining;
    }

    private async Task JoinAll()
    {
        foreach (var child in children.Where(child => child.Account.Length == 0 && !sessions.IsPlaying(child)).ToArray()) await JoinWhenAtRest(child);
    }

    private async Task JoinWhenAtRest(IProfile child)
    {
        try
        {
            if (!await defaultProfiles.RemoveIfUnused(child)) await Migrate(child);
        }
        catch (Exception exception) when (DefaultProfiles.IsTemporary(exception))
        {
            log.Info($"{child} has begun to play, or its file is away, and joins the account another time: {exception.Message}");
        }
    }

    private async Task Migrate(IProfile child)
    {
        using var before = createStateManager(child);
        var name = child.Nickname;
        var place = await FindStarted(child, before);
        if (place is not null) place = await MoveSave(child, before, place);
        else if (children.Count < children.Capacity) place = await MigrateIntoNew(child, before);
        else
        {
            log.Info($"{child} goes on alone until there is room for it");
            return;
        }
        Migrated.Raise(new ProfileMigrated(child, place));
        // A parent may have written another name meanwhile.
        var isRenamed = child.Nickname != name;
        if (isRenamed) place.Nickname = child.Nickname;
        await editor.SaveDetails(place, child.Family, isRenamed);
        log.Info($"===> {child} plays as {place} from now on");
    }

    /// <summary>
    /// An earlier try may have come to no end when the account had the child already. A place that is still empty is not taken for that: by now it belongs
    /// to whoever plays there.
    /// </summary>
    private async Task<IProfile?> FindStarted(IProfile child, IProfileStateManager before)
    {
        if (child.Find<MigrationTarget>() is not { } target || children.Get(target.Id) is not { } other || other.Account != store.Data.UserId) return null;
        using var states = createStateManager(other);
        // Where the cloud could not be asked, it may have a lot.
        if (await states.GetState() is null) await sync.Synchronize(other);
        if (await states.GetState() is not { } there) return null;
        return HashOf(there) == target.File || HashOf(there) == HashOf(await before.GetState()) ? other : null;
    }

    private async Task<IProfile> MigrateIntoNew(IProfile child, IProfileStateManager before)
    {
        var place = await sync.SynchronizedCreate(child.Nickname);
        // Nobody sees it before the child is there.
        if (children.Contains(place)) children.Remove(place);
        try
        {
            var filled = await Upload(child, before, place);
            return await MoveSave(child, before, place, filled);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            await DeleteTarget(place);
            throw;
        }
    }

    /// <summary>The cloud gets what the child has, unless there is something by now. Null when there is nothing to give.</summary>
    private async Task<(ICommit Here, IMetadataHolder There)?> Upload(IProfile child, IProfileStateManager before, IProfile place)
    {
        var here = await before.GetState();
        before.ThrowIfInUse();
        if (here is null || !cloud.Knows(place)) return null;
        child.Keep(new MigrationTarget { Id = place.Id, File = HashOf(here) });
        children.Update(child);
        var storage = cloud.StorageOf(place);
        return (here, await storage.Service.Create(new CreateRequest { File = here.Data, Metadata = here.GetUnmanagedMetadata() }, storage.PathOfState));
    }

    /// <summary>What the child has is safe under its new id before the old one goes.</summary>
    private async Task<IProfile> MoveSave(IProfile child, IProfileStateManager before, IProfile place, (ICommit Here, IMetadataHolder There)? filled = null)
    {
        using (var after = createStateManager(place))
        {
            if (await before.GetState() is { } here && HashOf(here) != HashOf(await after.GetState())) await after.SetState(here);
            if (filled is { } known) after.MarkSynced(known.Here, known.There);
        }
        await Work(folder.Flush);
        // Servers and disks take their time.
        before.ThrowIfInUse();
        if (place.Account != store.Data.UserId) throw new OperationCanceledException("Another account was signed in meanwhile.");
        if (!children.Contains(place))
        {
            children.MakeRoomFor(children.Count + 1);
            children.Add(place);
        }
        if (child.Equals(children.Current)) children.Current = place;
        await before.SetState(null);
        // One who has never played may have been dismissed meanwhile.
        if (children.Contains(child)) children.Remove(child);
        return children.Get(place.Id)!;
    }

    /// <summary>Where that does not work, it stays empty for whoever comes: nobody knows who plays there tomorrow.</summary>
    private async Task DeleteTarget(IProfile place)
    {
        try
        {
            await sync.DeleteHere(place);
            await service.Delete(place);
        }
        catch (ServiceException exception)
        {
            log.Info($"The account keeps {place}, in which nobody plays yet: {exception.GetBaseException().Message}");
        }
    }

    private static string HashOf(ICommit? state) => state is null ? "" : CloudStorageUtility.CalculateBase64EncodedMD5(state.Data);
}
