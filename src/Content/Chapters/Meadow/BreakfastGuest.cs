namespace Pawnhollow.Content;

/// <summary>
/// A knight at breakfast: with each step of the player's piece he hops to the next clover, round and round. When the two meet, he joins the
/// player.
/// </summary>
public sealed class BreakfastGuest : BoardPieceBehavior, IRecruit
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly BoardPieceItemSystem? items = null;
    [Self] private readonly BoardPiece knight = null!;
    [Self] private readonly BoardPieceInteractor touch = null!;

    /// <summary>The clovers, in the order in which he eats them.</summary>
    public required IReadOnlyList<Cell> Path { get; init; }

    /// <inheritdoc/>
    public required Item RecruitItem { get; init; }

    private Cell Next => After(knight.Cell, Path);

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        var next = Next;
        if (await Walk(piece, board, next) is not { } move) return null;
        foreach (var clover in GameObject.Parent!.AllBelow<Clover>().ToArray())
        {
            clover.Grow();
            if (clover.Cell == next) clover.Shrink();
        }
        if (players.Player?.BoardPiece is not { } king || king.Cell != next) return move;
        // He has landed on the player's piece, which stays where it is.
        board.RemovePiece(piece);
        Join();
        GameObject.Active = false;
        return null;
    }

    protected override void OnCreated() => touch.Eaten += _ =>
    {
        Join();
        return Task.CompletedTask;
    };

    private void Join()
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "friend");
        Game.Sounds.PlayAt(GameObject.WorldPosition, "hum-knight");
        GameObject.Scene.Burst(GameObject.WorldPosition, new Particles("effects/heart", "effects/leaf")
        {
            Layer = "Gameplay",
            Burst = 12,
            Speed = (0.6f, 1.6f),
            Direction = (40, 140),
            Life = (0.7f, 1.3f),
            Size = (0.5f, 1),
        });
        var (cell, item) = (knight.Cell, RecruitItem);
        if (items is not null) _ = items.Run(() => items.SpawnAndPickUp(item, cell, GameObject));
    }
}
