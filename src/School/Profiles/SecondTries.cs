using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Sends again what could not be sent of some pupils, as soon as anything of another one arrives: then there is a connection again.</summary>
public sealed class SecondTries(IProfileManager children, ProfileSynchronizerManager synchronizers, PupilCare care) : IStarted, IDisposable
{
    private HashSet<string> arrived = [];

    public void Started() => synchronizers.StateChanged += Look;

    public void Dispose() => synchronizers.StateChanged -= Look;

    public void TryAgain()
    {
        foreach (var pupil in children.Where(child => child.IsOnline).ToArray())
        {
            if (synchronizers.GetOrCreate(pupil) is { State: SynchronizationState.Faulted, IsSynchronizing: false }) care.Send(pupil, isChanged: false);
        }
    }

    private void Look()
    {
        var before = arrived;
        arrived = [.. children.Where(child => child.IsOnline && synchronizers.GetOrCreate(child).State == SynchronizationState.Synchronized).Select(child => child.Id)];
        if (!arrived.IsSubsetOf(before)) TryAgain();
    }
}
