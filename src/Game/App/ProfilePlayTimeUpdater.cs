namespace Pawnhollow;

/// <summary>Counts how long the child has played, without the time in which the game rests.</summary>
public sealed class ProfilePlayTimeUpdater : Component
{
    [Inject] private readonly ProfileStatusManager profileStatusManager = null!;

    protected override void FixedStep() => profileStatusManager.ProfileStatus.PlayTime += (float)Clock.FixedDelta;
}
