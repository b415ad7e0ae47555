namespace Pawnhollow.Rules;

/// <summary>How the chess pieces move.</summary>
public static class ChessRules
{
    private static readonly RelativePos[] Straight = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1)];
    private static readonly RelativePos[] Slanted = [new(1, 1), new(-1, 1), new(-1, -1), new(1, -1)];

    public static readonly BoardPieceMoveProvider Rook = new() { Directions = Straight };

    public static readonly BoardPieceMoveProvider Bishop = new() { Directions = Slanted };

    public static readonly BoardPieceMoveProvider Queen = new() { Directions = [.. Straight, .. Slanted] };

    public static readonly BoardPieceMoveProvider King = new() { RelativesPositions = [.. Straight, .. Slanted] };

    /// <summary>A king that never steps to where it could be taken.</summary>
    public static readonly BoardPieceMoveProvider CarefulKing = new() { RelativesPositions = King.RelativesPositions, RemoveWeakCell = true };

    public static readonly BoardPieceMoveProvider Knight = new()
    {
        RelativesPositions = [new(1, 2), new(2, 1), new(2, -1), new(1, -2), new(-1, -2), new(-2, -1), new(-2, 1), new(-1, 2)],
    };

    /// <summary>Two squares at a time, over whatever lies between, but never onto anybody.</summary>
    public static readonly BoardPieceMoveProvider Rabbit = new()
    {
        RelativesPositions = [.. Straight.Select(way => new RelativePos(2 * way.X, 2 * way.Y) { OnlyOnFreeCell = true })],
    };

    /// <summary>The pawns of the child, who walk away from it.</summary>
    public static readonly BoardPieceMoveProvider PawnUp = Pawn(1);

    /// <summary>The pawns that come towards the child.</summary>
    public static readonly BoardPieceMoveProvider PawnDown = Pawn(-1);

    /// <summary>What a pawn threatens: both cells slantwise before it, empty or not.</summary>
    public static readonly BoardPieceMoveProvider PawnUpAttack = PawnAttack(1);

    public static readonly BoardPieceMoveProvider PawnDownAttack = PawnAttack(-1);

    private static BoardPieceMoveProvider Pawn(int ahead) => new()
    {
        Directions =
        [
            new(0, ahead) { OnlyOnFreeCell = true, MaxDirLength = 1 },
            new(0, ahead) { OnlyOnFreeCell = true, FirstMoveOnly = true, MaxDirLength = 2 },
        ],
        RelativesPositions = [new(-1, ahead) { OnlyIfEnemies = true }, new(1, ahead) { OnlyIfEnemies = true }],
    };

    private static BoardPieceMoveProvider PawnAttack(int ahead) => new()
    {
        RelativesPositions = [new(-1, ahead) { TreatAsOccupied = true }, new(1, ahead) { TreatAsOccupied = true }],
    };
}
