namespace Pawnhollow.Family;

/// <summary>
/// Changes and deletes profiles of the family. A change applies on this computer at once and is sent to the account as soon as possible. A
/// deletion has to succeed in the account first, unless the parent stops waiting for it.
/// </summary>
public sealed class FamilyProfileEditor(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, PendingDeletions deletions,
    ProfileSynchronizerManager synchronizers, IProfileService service, IChildrenCloud cloud, ProfileFiles files, FamilyLoginAccessController login,
    UnnamedProfiles unnamed, BackendSettings backend, Lazy<AccountProfiles> profiles, RoutineScope routineScope, BuildEnv build, Log log)
{
    /// <summary>
    /// Returns the crowns of a profile in this game. Null if no sync has ended since the launch or the last one has failed, because the cloud may
    /// have more.
    /// </summary>
    public int? FindCrowns(IProfile child) =>
        synchronizers.IsInCloud(child) && synchronizers.GetOrCreate(child).State != SynchronizationState.Synchronized ? null
            // Before the first save, the status counts a crown that the child does not have.
            : files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.Crowns : 0);

    /// <summary>Returns the birthday of a child who turns this age today.</summary>
    public IReadOnlyList<int> BirthdayOf(int age) => ProfileExtensions.BirthdayOf(age, build.Today);

    /// <summary>Returns the age of a child, in years; 0 if it is unknown.</summary>
    public int AgeOf(IProfile child) => child.AgeOn(build.Today);

    /// <summary>Changes name and age. The birthday stays if the age does.</summary>
    public Task Change(IProfile child, ProfileInput input)
    {
        var (isRenamed, isFirstName) = (child.Nickname != input.Name, unnamed.HasDefaultName(child));
        child.Nickname = input.Name;
        if (isRenamed)
        {
            child.Forget<BegunAs>();
            child.Forget<UnansweredRequest>();
            child.Forget<PlaceholderFor>();
            child.LeaveFormerAccount();
        }
        return SaveDetails(child, input.Age == AgeOf(child) ? child.Family
            : child.Family with { Birthday = BirthdayOf(input.Age) }, isRenamed, isRenamed && isFirstName);
    }

    /// <summary>Changes the avatar. It is shown at once, without waiting for a server.</summary>
    public void SetAvatar(IProfile child, string face)
    {
        if (child.Family.EmoteId != face) _ = routineScope.Run(() => SaveDetails(child, child.Family with { EmoteId = face }));
    }

    /// <summary>Stores the metadata of a profile, and sends it when that is possible.</summary>
    public async Task SaveDetails(IProfile child, ProfileMetadata metadata, bool isRenamed = false, bool isFirstName = false)
    {
        var (before, unsent) = (child.Family, child.Find<UnsentChange>() ?? UnsentChange.None);
        child.Family = metadata;
        // Earlier changes that are still unsent are sent together with this one.
        child.Keep(new UnsentChange
        {
            KeepsName = unsent.KeepsName && !isRenamed,
            IsFirstName = unsent.IsFirstName || isFirstName,
            KeepsFace = unsent.KeepsFace && metadata.EmoteId == before.EmoteId,
            KeepsBirthday = unsent.KeepsBirthday && metadata.Birthday.SequenceEqual(before.Birthday),
        });
        await sync.TryUpdate(child);
        // Also store the avatar in the save. If the disk loses the list of profiles, no account can tell which avatar a local profile had.
        if (child.Account.Length == 0 && children.Contains(child)) files.Use(child, file => file.Avatar = metadata.EmoteId);
    }

    /// <summary>
    /// Deletes a profile and its progress for good, on all devices. If the account can't be reached, it throws, and nothing has changed.
    /// </summary>
    /// <param name="pendingOperation">
    /// The operation that a parent waits for, if any. If the parent stops waiting, the profile disappears at once, and the account is asked again
    /// until it answers.
    /// </param>
    public async Task Delete(IProfile child, PendingOperation? pendingOperation = null)
    {
        // If the account has the profile already, it joins first, and is deleted like any other.
        if (IsRequested(child) && await FindRequested(child) is { } created && IsRequested(child)) await sync.Join(child, created);
        if (child.Account.Length > 0 || !backend.HasAccounts)
        {
            await sync.SynchronizedDelete(child, pendingOperation);
            return;
        }
        pendingOperation?.Commit();
        // Only the parent of a named account can delete what is there, if it still exists.
        if (child.Find<FromDeletedAccount>() is { Account.Length: > 0 }) await deletions.DeleteLocally(child);
        else await deletions.DeleteWithoutAccount(child);
    }

    /// <summary>Returns whether the signed-in account was asked for this local profile, but has not confirmed it.</summary>
    private bool IsRequested(IProfile child) => child.Account.Length == 0 && child.Find<UnansweredRequest>() is { Account.Length: > 0 } request
        && request.Account == service.Account;

    /// <summary>
    /// Returns the profile that the account has created for this local one, although its answer was lost. Null if it has an avatar or a save,
    /// because the child plays on another device.
    /// </summary>
    private async Task<IProfile?> FindRequested(IProfile local)
    {
        var account = service.Account;
        var listed = await service.GetProfiles();
        if (listed.Count == 0 && children.Concat(archive.All).Any(other => other.Account == account))
            throw new UnreadableAnswerException($"The account {account} lists no profiles, so it is unknown whether it has added {local}.");
        var created = listed.FirstOrDefault(other => other.Nickname == local.Nickname && children.FindInAccount(other.IdInAccount) is null);
        if (created is not { Family.EmoteId.Length: 0 }) return null;
        created.AssignTo(account);
        var storage = cloud.StorageOf(created);
        return await storage.Service.Find(storage.PathOfState) is null ? created : null;
    }

    /// <summary>Starts to fetch which profiles were added, changed or deleted elsewhere. Does not wait for the result.</summary>
    public void RefreshInBackground()
    {
        if (login.LoggedIn && backend.HasAccounts) _ = routineScope.Run(Refresh);
    }

    private async Task Refresh()
    {
        await sync.TrySynchronizeAll();
        // Two siblings may have been separated since the last fetch. Until the local one joins the account, both have the same name and avatar.
        if (!children.Any(child => child.Account.Length == 0 && !child.IsExcludedFrom(login.CurrentUserId)
            && children.Any(other => !other.Equals(child) && other.Nickname == child.Nickname))) return;
        try
        {
            await profiles.Value.Fetch();
        }
        catch (ServiceException exception)
        {
            log.Info($"Two profiles with the same name can't be told apart yet: {exception.GetBaseException().Message}");
        }
    }
}
