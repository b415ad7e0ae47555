namespace Pawnhollow;

/// <summary>
/// Plays the idle gesture of one random visible piece every 12 to 30 seconds, unless the player has touched the screen meanwhile.
/// </summary>
public sealed class IdleAnimations : Component
{
    private const float Shortest = 12;
    private const float Longest = 30;

    protected override void OnEnabled() => _ = Run(Wait);

    private async Task Wait()
    {
        while (true)
        {
            var touches = Game.Input.TouchesBegan;
            await Seconds(Game.Random.Float(Shortest, Longest));
            if (Game.Input.TouchesBegan != touches) continue;
            var idle = GameObject.Scene.All<ChessPieceAnimator>()
                .Where(piece => piece is { IdleClip: not null, IsIdle: true } && Game.Display.Camera?.Sees(piece.GameObject.WorldPosition) == true)
                .ToArray();
            if (idle.Length > 0) _ = Game.Random.Pick(idle).PlayIdle();
        }
    }
}
