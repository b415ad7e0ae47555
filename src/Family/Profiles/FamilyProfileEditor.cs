namespace Pawnhollow.Family;

/// <summary>
/// What parents and children change about a child of the family. It holds here at once, and the account hears of it as soon as it can; only
/// who is deleted has to be deleted there first.
/// </summary>
public sealed class FamilyProfileEditor(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers, BackgroundSync errands,
    ProfileFiles files, FamilyLoginAccessController login, BackendSettings backend, RoutineScope routineScope, TimeProvider calendar)
{
    /// <summary>
    /// Who plays, or played last. Is it gone, it is the first one from now on, unless it is only put aside and may be back in a moment. None where
    /// there are no children.
    /// </summary>
    public IProfile? Current
    {
        get
        {
            // The child whose face is seen is the one who plays next, whichever way leads there.
            if (children.Current is null && children.FirstOrDefault() is { } first && archive.Find(children.CurrentId) is null) children.Current = first;
            return children.Current ?? children.FirstOrDefault();
        }
    }

    /// <summary>Whether a newer game has saved something for a child that this one can't read.</summary>
    public bool IsOutdated => children.Any(child =>
        SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(synchronizers.GetOrCreate(child).Fault) is not null);

    /// <summary>Whether a child belongs to an account that is not signed in now. Only that can delete it.</summary>
    public bool IsForeign(IProfile child) => child.Account.Length > 0 && child.Account != login.CurrentUserId;

    /// <summary>Whether the login of a parent has ended whose children are still here.</summary>
    public bool HasLoginEnded => children.Any(IsForeign);

    /// <summary>The birthday of a child who is so old today.</summary>
    public IReadOnlyList<int> BirthdayOf(int age) => ProfileExtensions.BirthdayOf(age, calendar.Today);

    /// <summary>Changes what a child is called and how old it is. Its birthday stays as long as its age does.</summary>
    public Task Change(IProfile child, ProfileInput input)
    {
        var isRenamed = child.Nickname != input.Name;
        child.Nickname = input.Name;
        return SaveDetails(child, input.Age == child.AgeOn(calendar.Today) ? child.Family
            : child.Family with { Birthday = BirthdayOf(input.Age) }, isRenamed);
    }

    /// <summary>Gives it another face. It is seen at once, without waiting for a server.</summary>
    public void SetAvatar(IProfile child, string face)
    {
        if (child.Family.EmoteId != face) _ = routineScope.Run(() => SaveDetails(child, child.Family with { EmoteId = face }));
    }

    /// <summary>Keeps what is known of a child, and sends it when that works.</summary>
    public async Task SaveDetails(IProfile child, ProfileMetadata known, bool isRenamed = false)
    {
        var (before, unsent) = (child.Family, child.Find<UnsentChange>() ?? UnsentChange.None);
        child.Family = known;
        // What is still unsent goes along with whatever is changed next.
        child.Keep(new UnsentChange
        {
            KeepsName = unsent.KeepsName && !isRenamed,
            KeepsFace = unsent.KeepsFace && known.EmoteId == before.EmoteId,
            KeepsBirthday = unsent.KeepsBirthday && known.Birthday.SequenceEqual(before.Birthday),
        });
        await errands.Send(child);
        // The face is also kept in the file of the child: by that the child knows its game when the disk has lost the list and no account
        // has it.
        if (child.Account.Length == 0 && children.Contains(child)) files.Use(child, file => file.Face = known.EmoteId);
    }

    /// <summary>Deletes a child for good, with all that it has, on all devices. It fails when the account can't be asked; then nothing has changed.</summary>
    /// <param name="child">The child.</param>
    /// <param name="pendingOperation">In which a parent waits for that.</param>
    public async Task Delete(IProfile child, PendingOperation? pendingOperation = null)
    {
        if (child.Account.Length > 0 || !backend.HasAccounts) await sync.SynchronizedDelete(child, pendingOperation);
        else await sync.DeleteHere(child);
    }

    /// <summary>Looks who was added, changed or deleted elsewhere. The game does not wait for it.</summary>
    public void RefreshInBackground()
    {
        if (login.LoggedIn && backend.HasAccounts) _ = routineScope.Run(errands.SynchronizeAll);
    }
}
