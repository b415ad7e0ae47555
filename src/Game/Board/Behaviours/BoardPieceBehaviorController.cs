namespace Pawnhollow;

/// <summary>Chooses what a piece does when its turn comes.</summary>
public sealed class BoardPieceBehaviorController
{
    public List<BoardPieceBehavior> SubBehaviors { get; init; } = [];

    public BehaviorComputeMode ComputeMode { get; set; } = BehaviorComputeMode.FirstIn;

    public bool CanBehave(BoardPiece piece, Board board) => SubBehaviors.Exists(behavior => behavior.CanBehave(piece, board));

    public Task<IReadOnlyList<BoardMove>> Behave(BoardPiece piece, Board board) => Task.FromResult<IReadOnlyList<BoardMove>>([]);
}
