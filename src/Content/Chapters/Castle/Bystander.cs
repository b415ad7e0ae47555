using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Shows a captured piece beside the path that it had blocked. It leaps here when it is captured, and is still here in later sessions.
/// </summary>
public sealed class Bystander : Component
{
    private const float Height = 1;
    private const double Airtime = 0.6;

    [Child] private readonly Animator animator = null!;

    private bool isHere;

    /// <summary>The piece on the board that leaps here when it is captured. As long as that is active, the bystander is hidden.</summary>
    public GameObject? CapturedPiece { get; set; }

    /// <summary>The clip that it plays when it has landed.</summary>
    public required string Greeting { get; init; }

    public async Task LeapIn(Vector2 from)
    {
        var place = GameObject.WorldPosition;
        animator.GameObject.Active = true;
        await Tween(Airtime, t =>
            GameObject.WorldPosition = Vector2.Lerp(from, place, t) + new Vector2(0, 4 * Height * t * (1 - t)));
        await animator.Play(Greeting);
    }

    protected override void OnStarted() => animator.GameObject.Active = isHere = CapturedPiece is not { Active: true };

    /// <summary>Hides the bystander again if the capture was undone.</summary>
    protected override void Update()
    {
        if (CapturedPiece is not { Active: true }) isHere = true;
        else if (isHere) animator.GameObject.Active = isHere = false;
    }
}
