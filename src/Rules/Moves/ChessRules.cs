namespace Pawnhollow.Rules;

public static class ChessRules
{
    private static readonly RelativePos[] Straight = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1)];
    private static readonly RelativePos[] Diagonal = [new(1, 1), new(-1, 1), new(-1, -1), new(1, -1)];

    public static readonly BoardPieceMoveProvider Rook = new() { Directions = Straight };

    public static readonly BoardPieceMoveProvider Bishop = new() { Directions = Diagonal };

    public static readonly BoardPieceMoveProvider Queen = new() { Directions = [.. Straight, .. Diagonal] };

    public static readonly BoardPieceMoveProvider King = new() { RelativesPositions = [.. Straight, .. Diagonal] };

    /// <summary>A king that never moves to a cell where it could be captured.</summary>
    public static readonly BoardPieceMoveProvider CarefulKing = new() { RelativesPositions = King.RelativesPositions, RemoveWeakCell = true };

    public static readonly BoardPieceMoveProvider Knight = new()
    {
        RelativesPositions = [new(1, 2), new(2, 1), new(2, -1), new(1, -2), new(-1, -2), new(-2, -1), new(-2, 1), new(-1, 2)],
    };

    /// <summary>Jumps two cells, over anything between, but only onto a free cell.</summary>
    public static readonly BoardPieceMoveProvider Rabbit = new()
    {
        RelativesPositions = [.. Straight.Select(offset => new RelativePos(2 * offset.X, 2 * offset.Y) { OnlyOnFreeCell = true })],
    };

    /// <summary>The player's pawns, which move up the board, away from the player.</summary>
    public static readonly BoardPieceMoveProvider PawnUp = Pawn(1);

    /// <summary>The opponent's pawns, which move down the board, towards the player.</summary>
    public static readonly BoardPieceMoveProvider PawnDown = Pawn(-1);

    /// <summary>The cells that a pawn threatens: both diagonal cells in front of it, empty or not.</summary>
    public static readonly BoardPieceMoveProvider PawnUpAttack = PawnAttack(1);

    public static readonly BoardPieceMoveProvider PawnDownAttack = PawnAttack(-1);

    private static BoardPieceMoveProvider Pawn(int forward) => new()
    {
        Directions =
        [
            new(0, forward) { OnlyOnFreeCell = true, MaxDirLength = 1 },
            new(0, forward) { OnlyOnFreeCell = true, FirstMoveOnly = true, MaxDirLength = 2 },
        ],
        RelativesPositions = [new(-1, forward) { OnlyIfEnemies = true }, new(1, forward) { OnlyIfEnemies = true }],
    };

    private static BoardPieceMoveProvider PawnAttack(int forward) => new()
    {
        RelativesPositions = [new(-1, forward) { TreatAsOccupied = true }, new(1, forward) { TreatAsOccupied = true }],
    };
}
