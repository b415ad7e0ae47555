using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Lets a piece that was taken slip out from below the other one, giggle, wave, and fold flat, as a page does. Where others stand on both sides it
/// folds flat on the spot. It is only seen: the piece itself is gone already, and play goes on.
/// </summary>
/// <param name="side">Where it slips out: 1 to the right, -1 to the left, 0 nowhere.</param>
public sealed class CapturedPieceAnimation(int side) : Component
{
    /// <summary>Behind the piece that has taken it, in front of all others.</summary>
    private const int Order = 45;

    private const float Distance = 0.8f;
    private const double SlidingTime = 0.24;

    /// <summary>So loud it giggles. If that was a victory, its melody begins just now.</summary>
    private const float Softness = 0.5f;

    [Self] private readonly Animator animator = null!;

    /// <summary>Where it waves.</summary>
    public Cell Cell { get; private set; }

    /// <summary>Takes leave of a piece where it stands now, towards the side to which it looks, if nobody stands there.</summary>
    /// <param name="piece">Who was taken.</param>
    /// <param name="body">What one sees of it.</param>
    internal static void Begin(BoardPiece piece, GameObject body)
    {
        var puppets = body.AllBelow<Puppet>(includeInactive: true).ToArray();
        if (puppets.Length == 0) return;
        var looks = puppets[0];
        var ahead = looks.LooksLeft == true ? -1 : 1;
        body.Scene.Add(new GameObject("Farewell",
            new Puppet(looks.Drawing)
            {
                Colours = looks.Colours,
                Outfit = looks.Outfit,
                LooksLeft = looks.LooksLeft,
                Layer = "Gameplay",
                Order = Order,
            },
            new Animator(new AnimatorState("Farewell", "farewell"), new AnimatorState("Squashed", "squashed")) { Volume = Softness },
            new CapturedPieceAnimation(IsFree(ahead) ? ahead : IsFree(-ahead) ? -ahead : 0))
        {
            Position = body.WorldPosition,
            // In a match of two who sit opposite each other, the pieces of one side stand on their heads.
            Rotation = piece.GameObject.Rotation,
        });

        // Looks at where pieces are seen: the one that takes it has set off, though the rules still have it on its old square.
        bool IsFree(int side) => piece.GameObject.FindAbove<Board>()?.Root is not { } board
            || !board.GetPieces(includeSubBoards: true).Exists(one => !one.Walkable && Cell.At(one.GameObject.WorldPosition) == piece.Cell + new Cell(side, 0));
    }

    /// <summary>Folds flat at once, since others will stand there.</summary>
    public void Hurry()
    {
        StopRoutines();
        _ = Run(() => Leave("fold"));
    }

    protected override void OnCreated() => Cell = Cell.At(GameObject.Position + new Vector2(side * Distance, 0));

    protected override void OnStarted() => _ = Run(async () =>
    {
        var place = GameObject.Position;
        if (side != 0) _ = Run(async () => await Tween(SlidingTime, t => GameObject.Position = place + new Vector2(side * Distance * t, 0)));
        await Leave(side == 0 ? "Squashed" : "Farewell");
    });

    private async Task Leave(string clip)
    {
        await animator.Play(clip);
        GameObject.Destroy();
    }
}
