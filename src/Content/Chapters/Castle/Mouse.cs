namespace Pawnhollow.Content;

/// <summary>
/// Runs round and round with an item in her paws, and wants to be caught. The player gets the item by capturing her, and also when she runs
/// into the player's piece.
/// </summary>
public sealed class Mouse : BoardPieceBehavior, IObjective
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece mouse = null!;

    /// <summary>The cells of her round, one for each turn.</summary>
    public required IReadOnlyList<Cell> Path { get; init; }

    /// <summary>The cell of the mouse is a goal of the player, because she carries what opens the exit.</summary>
    public bool IsObjective(Cell cell) => mouse.IsAwake && cell == mouse.Cell;

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        var next = After(piece.Cell, Path);
        if (players.Player?.BoardPiece is not { } player || player.Cell != next) return await Walk(piece, board, next);
        piece.Animator?.LookAt(next.Centre);
        await piece.OnEaten(player, board);
        if (board.ContainsPiece(piece)) board.RemovePiece(piece);
        if (piece.Animator is { } animator) await animator.Flatten(piece);
        // This must come last, because it also ends her turn.
        piece.GameObject.Active = false;
        return null;
    }
}
