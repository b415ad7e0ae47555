using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Answers each touch on the boards at once, also during the opponent's turn: a ring spreads there, and a creature under the finger reacts.
/// </summary>
public sealed class TouchFeedback : Component
{
    private const double Duration = 0.4;
    private const float StartScale = 0.35f;

    /// <summary>Drawing order above the pieces, because a piece would hide a ring on the ground behind it.</summary>
    private const int Order = 40;

    /// <summary>The part of a drawing's bounds around its middle that is touchable. The rest is room for jumps.</summary>
    private const float TouchableShare = 0.4f;

    /// <summary>The clip that each creature plays when it is touched, by its drawing. Its sounds are in the clip.</summary>
    private static readonly Dictionary<string, string> Reactions = new()
    {
        ["beach/crab"] = "pinch",
        ["beach/jellyfish"] = "duck",
        ["beach/lighthouse"] = "giggle",
        ["beach/octopus"] = "giggle",
        ["beach/urchin"] = "giggle",
        ["meadow/bee"] = "dance",
        ["meadow/mole"] = "giggle",
        ["meadow/snail"] = "giggle",
        ["snow/penguin"] = "flap",
        ["snow/seal"] = "duck",
        ["snow/snowman"] = "giggle",
        ["castle/guard"] = "salute",
        ["castle/mouse"] = "squeak",
        ["castle/things/swan"] = "greet",
        ["people/rabbit"] = "giggle",
        ["people/villain"] = "enter",
        ["pieces/king"] = "giggle",
        ["pieces/queen"] = "giggle",
        ["pieces/rook"] = "giggle",
        ["pieces/bishop"] = "giggle",
        ["pieces/knight"] = "giggle",
        ["pieces/pawn"] = "giggle",
    };

    /// <summary>
    /// The animator states in which a creature reacts. So hidden and sleeping ones stay as they are, no walk is interrupted, and a second
    /// touch does not start the reaction again.
    /// </summary>
    private static readonly string[] QuietStates = ["Idle", "Sulk"];

    [Inject] private readonly PlayerPieceSystem players = null!;

    private Board[] boards = [];

    protected override void OnStarted()
    {
        boards = [.. GameObject.Scene.All<Board>(includeInactive: true)];
        foreach (var board in boards) board.CellTouched += Answer;
    }

    protected override void OnDestroyed()
    {
        foreach (var board in boards) board.CellTouched -= Answer;
    }

    private void Answer(BoardTouch touch)
    {
        _ = Run(() => ShowRing(touch.Point));
        if (IsMove(touch.Point) || FindCreature(touch.Point) is not { } creature) return;
        if (creature.GameObject.FindAbove<Swimmer>() is { } swimmer) swimmer.Dive();
        else _ = creature.GameObject.FindAbove<Animator>()!.PlayOnce(Reactions[creature.Drawing]);
    }

    /// <summary>Whether the player's piece can go to the touched cell. Then its move is the answer.</summary>
    private bool IsMove(Vector2 point) => players.Player?.BoardPiece is { } piece
        && piece.GameObject.FindAbove<Board>()?.PlayBoard is { } board
        && ChessUtils.CanMove(piece, board, Cell.At(ChessUtils.Aim(board, point, piece.Team, piece)));

    /// <summary>
    /// Returns the touched creature, or null. Leaves out those in no quiet state: a mole in its hole must not take the touch of the one above.
    /// Pieces in a battle never react.
    /// </summary>
    private Puppet? FindCreature(Vector2 point) => GameObject.Scene.All<Puppet>()
        .Where(puppet => puppet.Opacity > 0 && Reactions.ContainsKey(puppet.Drawing) && IsTouched(puppet.WorldBounds, point)
            && puppet.GameObject.FindAbove<Canvas>() is null && puppet.GameObject.FindAbove<Board>()?.Ruler is not BattleRuler { IsRunning: true }
            && puppet.GameObject.FindAbove<Animator>() is { } animator && QuietStates.Contains(animator.State))
        .MinBy(puppet => Vector2.DistanceSquared(new(puppet.WorldBounds.MidX, puppet.WorldBounds.MidY), point));

    private static bool IsTouched(SKRect bounds, Vector2 point) =>
        MathF.Abs(point.X - bounds.MidX) < TouchableShare / 2 * bounds.Width && MathF.Abs(point.Y - bounds.MidY) < TouchableShare / 2 * bounds.Height;

    private async Task ShowRing(Vector2 point)
    {
        var picture = new Sprite("markers/touch") { Layer = "Gameplay", Order = Order };
        var ring = new GameObject("Ring", picture) { Position = point, Scale = new Vector2(StartScale) };
        GameObject.Add(ring);
        try
        {
            await Tween(Duration, Ease.QuadOut, t =>
            {
                ring.Scale = new Vector2(StartScale + (1 - StartScale) * t);
                picture.Opacity = 1 - t * t * t;
            });
        }
        finally
        {
            ring.Destroy();
        }
    }
}
