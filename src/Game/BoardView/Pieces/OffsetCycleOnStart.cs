namespace Pawnhollow;

/// <summary>Starts the first clip of the animator at a random point, so that pieces don't move in step.</summary>
public sealed class OffsetCycleOnStart : Component
{
    [Self] private readonly Animator animator = null!;

    protected override void OnStarted() => animator.CycleOffset = Game.Random.Float(0, 1);
}
