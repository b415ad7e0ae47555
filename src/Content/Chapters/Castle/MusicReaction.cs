namespace Pawnhollow.Content;

/// <summary>Lets a creature look up at a chord, and bow to a complete one.</summary>
public sealed class MusicReaction : Component
{
    [Child] private readonly Animator animator = null!;

    public void React(bool isWhole) => _ = animator.Play(isWhole ? "bow" : "look");
}
