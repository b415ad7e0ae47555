namespace Pawnhollow.ChessEngine;

/// <summary>The last two quiet moves that caused a cut-off at one ply. They often refute neighbouring positions too.</summary>
internal struct Killers
{
    private Move moveA;
    private Move moveB;

    public void Add(Move move)
    {
        if (move == moveA) return;
        moveB = moveA;
        moveA = move;
    }

    public readonly bool Match(Move move) => move == moveA || move == moveB;
}
