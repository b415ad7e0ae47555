using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Sends again what could not be sent of some pupils, as soon as anything of another one arrives: then there is a connection again.</summary>
public sealed class SecondTries(IProfileManager children, ProfileSynchronizerManager synchronizers, PupilCare care) : IStarted, IDisposable
{
    private HashSet<string> arrived = [];
    private int turn;

    public void Started() => synchronizers.StateChanged += Look;

    public void Dispose() => synchronizers.StateChanged -= Look;

    private IProfile[] Waiting => [.. children.Where(child => child.IsOnline
        && synchronizers.GetOrCreate(child) is { State: SynchronizationState.Faulted, IsSynchronizing: false })];

    public void TryAll()
    {
        foreach (var pupil in Waiting) care.Send(pupil, isChanged: false);
    }

    /// <summary>Tries one, each time the next. Where it arrives, the others follow.</summary>
    public void TryOne()
    {
        if (Waiting is { Length: > 0 } waiting) care.Send(waiting[turn++ % waiting.Length], isChanged: false);
    }

    private void Look()
    {
        var before = arrived;
        arrived = [.. children.Where(child => child.IsOnline && synchronizers.GetOrCreate(child).State == SynchronizationState.Synchronized).Select(child => child.Id)];
        if (!arrived.IsSubsetOf(before)) TryAll();
    }
}
