using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Floats slowly to and fro on the water, and mutters while the player is near.</summary>
public sealed class FloatingVillain : Component
{
    /// <summary>Speed in units per second.</summary>
    private const float Speed = 0.12f;

    private const double BetweenWords = 11;

    [Inject] private readonly PlayerPieceSystem players = null!;

    public required IReadOnlyList<Cell> Path { get; init; }

    protected override void OnStarted()
    {
        _ = Run(Float);
        _ = Run(Mutter);
    }

    private async Task Float()
    {
        while (Path.Count > 0)
        {
            foreach (var goal in Path)
            {
                var (from, to) = (GameObject.WorldPosition, goal.Centre);
                await Tween(Math.Max(1, Vector2.Distance(from, to) / Speed), Ease.QuadInOut,
                    t => GameObject.WorldPosition = Vector2.Lerp(from, to, t));
            }
        }
    }

    private async Task Mutter()
    {
        while (true)
        {
            await Seconds(BetweenWords);
            if (players.Player is { } player && Vector2.Distance(player.GameObject.WorldPosition, GameObject.WorldPosition) < 6)
                Game.Sounds.PlayAt(GameObject.WorldPosition, "hum-villain", 0.35f);
        }
    }
}
