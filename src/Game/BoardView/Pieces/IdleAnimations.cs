namespace Pawnhollow;

/// <summary>Lets one piece in view show its habit, such as a wave, whenever the child has not touched anything for a while.</summary>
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
                .Where(piece => piece is { IdleClip: not null, IsResting: true } && Game.Display.Camera?.Sees(piece.GameObject.WorldPosition) == true)
                .ToArray();
            if (idle.Length > 0) _ = Game.Random.Pick(idle).ShowHabit();
        }
    }
}
