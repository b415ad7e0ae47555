namespace Pawnhollow.Content;

/// <summary>
/// Runs round and round with something in her paws, and wants to be caught. A child who takes her has won, and so has one into whose arms she
/// runs.
/// </summary>
public sealed class Mouse : BoardPieceBehavior, IObjective
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece mouse = null!;

    /// <summary>Her way, one square a turn.</summary>
    public required IReadOnlyList<Cell> Path { get; init; }

    /// <summary>Whether the way leads to this cell: it does where the mouse is, since what she has opens the way on.</summary>
    public bool IsObjective(Cell cell) => mouse.IsAwake && cell == mouse.Cell;

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        var next = After(piece.Cell, Path);
        if (players.Player.IfAlive()?.BoardPiece is not { } player || player.Cell != next) return await Walk(piece, board, next);
        piece.Animator?.LookAt(next.Centre);
        await piece.OnEaten(player, board);
        if (board.ContainsPiece(piece)) board.RemovePiece(piece);
        if (piece.Animator is { } animator) await animator.GiveWay(piece);
        // Her own turn ends with her.
        piece.GameObject.Active = false;
        return null;
    }
}
