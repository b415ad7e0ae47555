using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Creates local profiles, syncs changes of pupils, and removes pupils from this device.</summary>
public sealed class PupilEditor(IProfileManager children, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers, PupilRoster roster,
    Texts texts, RoutineScope routineScope)
{
    /// <summary>Creates a local profile. It is never sent to the school's services.</summary>
    public IProfile AddLocal(string name, string avatar)
    {
        var child = new Profile(Guid.NewGuid().ToString(), name) { Avatar = avatar };
        child.AddLocalGroup(texts.Get("Pebblecap.Profiles.LocalClassLabel"));
        children.MakeRoomFor(children.Count + 1);
        children.Add(child);
        return child;
    }

    /// <summary>
    /// Syncs a pupil in the background; <see cref="SyncRetrier"/> repeats failures. If it was never synced on this device, its avatar and language in the
    /// cloud win over those chosen here, because they were unknown until now.
    /// </summary>
    public void Send(IProfile pupil, bool isChanged = true) => _ = routineScope.Run(async () =>
    {
        if (!children.Contains(pupil)) return;
        if (isChanged && pupil.Find<ProfileEditTime>() is null)
        {
            children.Update(pupil);
            isChanged = false;
        }
        await (isChanged ? sync.TryUpdate(pupil) : sync.TrySynchronize(pupil));
    });

    /// <summary>
    /// Sends changes. Throws if they don't arrive. With a new name alone, the avatar and the language of the cloud win: the pupil may have
    /// chosen them elsewhere.
    /// </summary>
    public Task Update(IProfile pupil, bool hasNewAvatar, CancellationToken token)
    {
        // After an error, a synchroniser pauses and fails without a request. Replace it, because the teacher has asked for a new attempt.
        if (synchronizers.Find(pupil) is { State: SynchronizationState.Faulted, IsSynchronizing: false }) synchronizers.Remove(pupil);
        if (hasNewAvatar) return sync.SynchronizedUpdate(pupil, token);
        if (children.Contains(pupil)) children.Update(pupil);
        return sync.Synchronize(pupil, token);
    }

    /// <summary>
    /// Removes a pupil whose data is all in the cloud; otherwise throws and changes nothing. A profile that can't come back is deleted with
    /// its files.
    /// </summary>
    public async Task Remove(IProfile pupil, CancellationToken token)
    {
        await (CanComeBack(pupil) ? sync.SynchronizedRemove([pupil], token) : sync.DeleteHere(pupil));
        roster.Release(pupil);
        SelectAnother();
    }

    /// <summary>
    /// Removes several pupils together, like a logout. If their data can't be sent, throws and changes nothing. Pupils whose data the cloud
    /// refuses for good are archived.
    /// </summary>
    public async Task Remove(IReadOnlyCollection<IProfile> pupils, CancellationToken token)
    {
        await sync.SynchronizedRemove(pupils, token, toleratesRefusal: true);
        foreach (var pupil in pupils) roster.Release(pupil);
        SelectAnother();
    }

    /// <summary>Removes pupils whose data is not all in the cloud. The rest stays on this device until they are back.</summary>
    public void Archive(IEnumerable<IProfile> pupils)
    {
        foreach (var pupil in pupils.Where(children.Contains).ToArray()) roster.Archive(pupil);
        SelectAnother();
    }

    /// <summary>Whether a removed pupil can come back: the school knows it and has services.</summary>
    public bool CanComeBack(IProfile pupil) => pupil.IsOnline && !roster.IsWithoutServices;

    private void SelectAnother()
    {
        if (children.Current is null && children.FirstOrDefault() is { } first) children.Current = first;
    }
}
