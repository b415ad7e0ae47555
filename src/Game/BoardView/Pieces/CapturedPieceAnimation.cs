using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Plays the exit of a captured piece: it slips out from below the attacker, waves and folds flat. If both sides are occupied, it folds
/// flat on the spot. Purely visual: the rules have removed the piece already, and play continues.
/// </summary>
/// <param name="side">The side on which it slips out: 1 right, -1 left, 0 stays on the spot.</param>
public sealed class CapturedPieceAnimation(int side) : Component
{
    /// <summary>Sorting order: behind the attacker, in front of all other pieces.</summary>
    private const int Order = 45;

    private const float Distance = 0.8f;
    private const double SlidingTime = 0.24;

    /// <summary>Volume of its giggle, kept low because the victory melody may start at the same time.</summary>
    private const float Softness = 0.5f;

    [Self] private readonly Animator animator = null!;

    /// <summary>The cell on which it waves.</summary>
    public Cell Cell { get; private set; }

    /// <summary>
    /// Starts the animation at the piece's position, on the side to which it looks if that is free, else on the other one.
    /// </summary>
    /// <param name="piece">The captured piece.</param>
    /// <param name="body">The body of the piece, whose appearance is copied.</param>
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
            // If two players sit opposite each other, the pieces of one side are upside down.
            Rotation = piece.GameObject.Rotation,
        });

        // Compare visible positions: the attacker has set off already, but the rules still have it on its old cell.
        bool IsFree(int side) => piece.GameObject.FindAbove<Board>()?.Root is not { } board
            || !board.GetPieces(includeSubBoards: true).Exists(one => !one.Walkable && Cell.At(one.GameObject.WorldPosition) == piece.Cell + new Cell(side, 0));
    }

    /// <summary>Folds the piece flat at once, because another piece needs the cell.</summary>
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
