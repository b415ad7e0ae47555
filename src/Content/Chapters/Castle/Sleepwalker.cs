using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Sleeps on his feet, and feels a piece that comes into his row or column, also across water. Then both are so startled that they change
/// places.
/// </summary>
public sealed class Sleepwalker : BoardPieceBehavior, ITransporter
{
    /// <summary>The type of a piece that blocks the path and can't be captured.</summary>
    public static readonly BoardPieceType Kind = new("SleepwalkerPieceType");

    private const double Snoring = 7;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece piece = null!;
    [Parent] private readonly Board home = null!;
    [Child] private readonly Animator animator = null!;

    public override bool CanBehave(BoardPiece self, Board board) => FindVisitor(board) is not null;

    public override async Task<BoardMove?> Behave(BoardPiece self, Board board)
    {
        if (FindVisitor(board) is not { } visitor) return null;
        var (here, there) = (piece.Cell, visitor.Cell);
        piece.Animator?.LookAt(there.Centre);
        visitor.Animator?.LookAt(here.Centre);
        _ = animator.Play("Boo");
        await Seconds(0.35);
        Game.Sounds.PlayAt(here.Centre, "vanish");
        await All(visitor.Leap(here, 1.2f, Mood.Afraid), piece.Leap(there, 0.5f, Mood.Calm));
        return null;
    }

    public Cell? Carry(PieceArrival pieceArrival, Board board) => piece.IsAwake && Feels(pieceArrival.From, pieceArrival.To, board) ? piece.Cell : null;

    protected override void OnEnabled() => _ = Run(Snore);

    private static bool IsInLine(Cell one, Cell other) => one.X == other.X || one.Y == other.Y;

    /// <summary>Returns whether a piece comes into his row or column. Water does not block him, but any obstacle does.</summary>
    private bool Feels(Cell from, Cell to, Board board)
    {
        if (!home.Navigation.Contains(to) || !IsInLine(piece.Cell, to) || home.Navigation.Contains(from) && IsInLine(piece.Cell, from))
            return false;
        return !BoardPieceInteractorManager.CellsBetween(to, piece.Cell).SkipLast(1)
            .Any(cell => board.GetPieces(cell, includeSubBoards: true).Exists(one => !one.Walkable && one.Cell != to));
    }

    /// <summary>Returns the piece that has just stopped in his row or column. Null if another sleepwalker has startled it already.</summary>
    private BoardPiece? FindVisitor(Board board) => board.Controller?.Switcher.PlayerMoves is [.., var move] && move.Piece.Cell == move.To
        && Feels(move.From, move.To, board) ? move.Piece : null;

    private async Task Snore()
    {
        while (true)
        {
            await Seconds(Snoring + 3 * Noise.At(GameObject.WorldPosition.X, (float)Game.Clock.Time));
            if (players.Player is { } player && Vector2.Distance(player.GameObject.WorldPosition, GameObject.WorldPosition) < 7)
                Game.Sounds.PlayAt(GameObject.WorldPosition, "snore", 0.4f);
        }
    }
}
