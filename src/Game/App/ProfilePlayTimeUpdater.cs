namespace Pawnhollow;

/// <summary>Counts how long the child has played, without the time in which the game rests. Each save holds it.</summary>
public sealed class ProfilePlayTimeUpdater : Component
{
    [Inject] private readonly SaveSerializer saves = null!;

    /// <summary>After many hours a short time is too little for the number to grow by it, so it waits for the next save.</summary>
    private double uncounted;

    protected override void OnCreated() => saves.Saving += Write;

    protected override void FixedUpdate() => uncounted += Clock.FixedDelta;

    private void Write(ProfileStatus status)
    {
        var before = status.PlayTime;
        status.PlayTime += (float)uncounted;
        uncounted -= status.PlayTime - before;
    }
}
