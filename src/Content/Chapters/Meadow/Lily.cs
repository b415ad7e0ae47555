using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Dips under a piece that lands on it, and plays a note: from west to east it is a scale. Bees dance over it.</summary>
public sealed class Lily : BoardPieceInteractor
{
    private const int Notes = 8;
    private const int Waters = 3;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Child] private readonly Animator animator = null!;

    private bool isStranded;

    /// <summary>Its note, from 1.</summary>
    public required int Note { get; init; }

    public override Task OnEnter(BoardPiece piece, Board board)
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, $"water-{Note % Waters + 1}");
        Game.Sounds.PlayAt(GameObject.WorldPosition, $"octopus-{Math.Clamp(Note, 1, Notes)}");
        GameObject.Scene.Splash(GameObject.WorldPosition, 6, 0.2f);
        _ = Run(() => Dip(piece));
        foreach (var bee in GameObject.Scene.All<Bee>().ToArray()) bee.DanceOver(GameObject.WorldPosition);
        return base.OnEnter(piece, board);
    }

    /// <summary>Makes the player's piece afraid here if it is not a knight, because only a knight can go on.</summary>
    protected override void Update()
    {
        if (players.Player?.BoardPiece is not { } visitor) return;
        var isHere = visitor.Cell == BoardPiece?.Cell && visitor.PieceName != "n";
        if (isHere == isStranded) return;
        isStranded = isHere;
        visitor.Mood = isHere ? Mood.Afraid : Mood.Calm;
    }

    /// <summary>Moves the lily down and up, together with the piece on it.</summary>
    private async Task Dip(BoardPiece piece)
    {
        GameObject?[] sinking = [animator.GameObject, .. piece.GameObject.Children.Where(child => child.Find<Animator>() is not null)];
        var places = sinking.Select(one => one!.Position).ToArray();
        try
        {
            await Tween(0.7, t =>
            {
                var depth = 0.14f * MathF.Sin(MathF.PI * 2 * t) * (1 - t);
                for (var i = 0; i < sinking.Length; i++)
                {
                    if (sinking[i].IfAlive() is { } one) one.Position = places[i] - new Vector2(0, depth);
                }
            });
        }
        finally
        {
            for (var i = 0; i < sinking.Length; i++)
            {
                if (sinking[i].IfAlive() is { } one) one.Position = places[i];
            }
        }
    }
}
