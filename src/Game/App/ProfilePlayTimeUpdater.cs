namespace Pawnhollow;

/// <summary>
/// Counts the play time without pauses, and adds it to each save. Stops a minute after the last input: of two saves with equal progress the
/// one with more play time wins, and that must not be a game that was left open.
/// </summary>
public sealed class ProfilePlayTimeUpdater : Component
{
    /// <summary>Seconds without input after which the player counts as away.</summary>
    private const double IdleTimeout = 60;

    [Inject] private readonly SaveSerializer saves = null!;

    /// <summary>
    /// Play time that is not in the save yet. After many hours, a short time is too small to change the stored float, so the rest stays
    /// here until the next save.
    /// </summary>
    private double uncounted;

    private double lastInput;

    protected override void OnCreated()
    {
        saves.Saving += Write;
        lastInput = Game.Clock.RealTime;
    }

    protected override void Update()
    {
        if (Game.Input.WasUsed) lastInput = Game.Clock.RealTime;
        if (Game.Clock.RealTime < lastInput + IdleTimeout) uncounted += Game.Clock.Delta;
    }

    private void Write(ProfileStatus status)
    {
        var before = status.PlayTime;
        status.PlayTime += (float)uncounted;
        uncounted -= status.PlayTime - before;
    }
}
