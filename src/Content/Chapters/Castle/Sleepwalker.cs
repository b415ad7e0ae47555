using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Sleeps on his feet, and feels who stops straight before him, also across the water. Then both are so startled that they change places.
/// </summary>
public sealed class Sleepwalker : BoardPieceBehavior
{
    /// <summary>He is in the way, and nobody takes him.</summary>
    public static readonly BoardPieceType Kind = new("SleepwalkerPieceType");

    private const double Snoring = 7;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Child] private readonly Animator animator = null!;

    public override bool CanBehave(BoardPiece piece, Board board) => FindVisitor(piece, board) is not null;

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        if (FindVisitor(piece, board) is not { } visitor) return null;
        var (here, there) = (piece.Cell, visitor.Cell);
        piece.Animator?.LookAt(there.Centre);
        visitor.Animator?.LookAt(here.Centre);
        _ = animator.Play("Boo");
        await Seconds(0.35);
        await All(visitor.Leap(here, 1.2f, Mood.Afraid), piece.Leap(there, 0.5f, Mood.Calm));
        return null;
    }

    /// <summary>Where a piece would find itself that comes from one cell and stops on another.</summary>
    public static bool Feels(Cell sleeper, Cell from, Cell to, IReadOnlyCollection<Cell> own, Board board)
    {
        if (!IsInLine(sleeper, to) || own.Contains(from) && IsInLine(sleeper, from)) return false;
        return !BoardPieceInteractorManager.CellsBetween(to, sleeper).SkipLast(1)
            .Any(cell => board.GetPieces(cell, includeSubBoards: true).Exists(one => !one.Walkable));
    }

    protected override void SwitchedOn() => _ = Run(Snore);

    private static bool IsInLine(Cell one, Cell other) => one.X == other.X || one.Y == other.Y;

    /// <summary>Who has just stopped before him, if nobody else has startled him by now.</summary>
    private static BoardPiece? FindVisitor(BoardPiece piece, Board board) =>
        board.Controller?.Switcher.PlayerMoves is [.., var move] && move.Piece.Cell == move.To
            && Feels(piece.Cell, move.From, move.To, piece.Thing.FindAbove<Board>()!.Navigation, board) ? move.Piece : null;

    private async Task Snore()
    {
        while (true)
        {
            await Seconds(Snoring + 3 * Noise.At(Thing.WorldPosition.X, (float)Game.Clock.Time));
            if (players.Player.Alive() is { } player && Vector2.Distance(player.Thing.WorldPosition, Thing.WorldPosition) < 7)
                Game.Sounds.PlayAt(Thing.WorldPosition, "snore", 0.4f);
        }
    }
}
