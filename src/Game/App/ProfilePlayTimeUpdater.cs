namespace Pawnhollow;

/// <summary>Counts the play time without pauses, and adds it to each save.</summary>
public sealed class ProfilePlayTimeUpdater : Component
{
    [Inject] private readonly SaveSerializer saves = null!;

    /// <summary>
    /// Play time that is not in the save yet. After many hours, a short time is too small to change the stored float, so the rest stays
    /// here until the next save.
    /// </summary>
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
