namespace Pawnhollow.Family;

/// <summary>
/// Changes and deletes profiles of the family. A change applies on this computer at once and is sent to the account as soon as possible. A
/// deletion has to succeed in the account first.
/// </summary>
public sealed class FamilyProfileEditor(ProfileArchive archive, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers,
    ProfileFiles files, FamilyLoginAccessController login, ProfileConnector connector, AccountProfiles profiles, RoutineScope routineScope,
    BuildEnv build)
{
    /// <summary>
    /// Returns the crowns of a profile in this game. Null if no sync has ended since the launch or the last one has failed, because the cloud may
    /// have more.
    /// </summary>
    public int? FindCrowns(IProfile child) =>
        synchronizers.IsInCloud(child) && synchronizers.GetOrCreate(child).State != SynchronizationState.Synchronized ? null : files.CrownsOf(child);

    /// <summary>Returns the age of a child, in years; 0 if it is unknown.</summary>
    public int AgeOf(IProfile child) => child.AgeOn(build.Today);

    /// <summary>Changes name and age. The birthday stays if the age does.</summary>
    public Task Change(IProfile child, ProfileInput input)
    {
        connector.Claim(child);
        var isRenamed = child.Nickname != input.Name;
        child.Nickname = input.Name;
        return SaveDetails(child, input.Age == AgeOf(child) ? child.Family
            : child.Family with { Birthday = ProfileExtensions.BirthdayOf(input.Age, build.Today) }, isRenamed);
    }

    /// <summary>Changes the avatar. It is shown at once, without waiting for a server.</summary>
    public void SetAvatar(IProfile child, string face)
    {
        if (child.Family.EmoteId == face) return;
        connector.Claim(child);
        _ = routineScope.Run(() => SaveDetails(child, child.Family with { EmoteId = face }));
    }

    /// <summary>
    /// Deletes a profile and its progress for good, on all devices. If the account does not confirm that, it throws, and nothing has changed. A profile of
    /// another parent's account only leaves this computer, and comes back with that account.
    /// </summary>
    /// <param name="pendingOperation">
    /// The operation that a parent waits for, if any. If it fails after the parent has stopped waiting, the next adult is told.
    /// </param>
    public async Task Delete(IProfile child, PendingOperation? pendingOperation = null)
    {
        if (child.IsConfirmed && child.Account == login.CurrentUserId)
        {
            await sync.SynchronizedDelete(child, pendingOperation);
            return;
        }
        pendingOperation?.Commit();
        if (child.HasParent && child.Account != login.CurrentUserId) archive.Archive(child);
        else await sync.DeleteHere(child);
    }

    /// <summary>Stores the metadata of a profile, and sends it when that is possible.</summary>
    private async Task SaveDetails(IProfile child, ProfileMetadata metadata, bool isRenamed = false)
    {
        var (before, unsent) = (child.Family, child.Find<UnsentChange>() ?? UnsentChange.None);
        child.Family = metadata;
        // Earlier changes that are still unsent are sent together with this one.
        child.Keep(new UnsentChange
        {
            KeepsName = unsent.KeepsName && !isRenamed,
            KeepsFace = unsent.KeepsFace && metadata.EmoteId == before.EmoteId,
            KeepsBirthday = unsent.KeepsBirthday && metadata.Birthday.SequenceEqual(before.Birthday),
        });
        await sync.TryUpdate(child);
        profiles.JoinInBackground();
    }
}
