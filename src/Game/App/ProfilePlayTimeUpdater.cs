namespace Pawnhollow;

/// <summary>Counts how long the child has played, without the time in which the game rests.</summary>
public sealed class ProfilePlayTimeUpdater : Component
{
    [Inject] private readonly ProfileStatusManager profileStatusManager = null!;

    /// <summary>After many hours a single step is too short for the number to grow by it, so it waits for the next ones.</summary>
    private double uncounted;

    protected override void FixedStep()
    {
        var status = profileStatusManager.ProfileStatus;
        var before = status.PlayTime;
        uncounted += Clock.FixedDelta;
        status.PlayTime += (float)uncounted;
        uncounted -= status.PlayTime - before;
    }
}
