namespace Pawnhollow.Content;

/// <summary>Looks up when it hears a chord, and bows to a whole one.</summary>
public sealed class MusicReaction : Component
{
    [Child] private readonly Animator animator = null!;

    public void Listen(bool isWhole) => _ = animator.Play(isWhole ? "bow" : "look");
}
