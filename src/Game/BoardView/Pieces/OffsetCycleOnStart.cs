namespace Pawnhollow;

/// <summary>Lets the animator on its object begin anywhere in its first clip, so that not all breathe in step.</summary>
public sealed class OffsetCycleOnStart : Component
{
    [Self] private readonly Animator animator = null!;

    protected override void OnStarted() => animator.CycleOffset = Game.Random.Float(0, 1);
}
