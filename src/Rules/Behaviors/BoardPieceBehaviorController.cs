namespace Pawnhollow.Rules;

/// <summary>Chooses what a piece does when its turn comes.</summary>
public sealed class BoardPieceBehaviorController
{
    private int next;

    public List<BoardPieceBehavior> SubBehaviors { get; init; } = [];

    public BehaviorComputeMode ComputeMode { get; set; } = BehaviorComputeMode.FirstIn;

    public bool CanBehave(BoardPiece piece, Board board) => SubBehaviors.Exists(behavior => behavior.CanBehave(piece, board));

    /// <summary>Lets the piece act and returns all its moves, in order.</summary>
    public async Task<IReadOnlyList<BoardMove>> Behave(BoardPiece piece, Board board)
    {
        var moves = new List<BoardMove>();
        foreach (var behavior in Choose(piece, board))
        {
            if (await behavior.Behave(piece, board) is { } move) moves.Add(move);
        }
        return moves;
    }

    /// <summary>Returns the behaviours to run. Lazy, so that each one is checked only after the previous ones have run.</summary>
    private IEnumerable<BoardPieceBehavior> Choose(BoardPiece piece, Board board)
    {
        switch (ComputeMode)
        {
            case BehaviorComputeMode.Random when SubBehaviors.Count > 0:
                yield return piece.Game.Random.Pick(SubBehaviors);
                break;
            case BehaviorComputeMode.FirstIn when SubBehaviors.Find(behavior => behavior.CanBehave(piece, board)) is { } first:
                yield return first;
                break;
            case BehaviorComputeMode.Cycle when SubBehaviors.Count > 0:
                next %= SubBehaviors.Count;
                yield return SubBehaviors[next];
                // Reached only after the behaviour has finished, so an interrupted turn does not count.
                next++;
                break;
            case BehaviorComputeMode.All:
                foreach (var behavior in SubBehaviors.ToArray())
                {
                    if (behavior.CanBehave(piece, board)) yield return behavior;
                }
                break;
        }
    }
}
