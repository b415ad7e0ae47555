namespace Pawnhollow;

/// <summary>An item that lies on a board until a piece steps on it or takes it.</summary>
[Stored("BoardPieceItem")]
public sealed class BoardPieceItem : BoardPieceInteractor, ICollectible
{
    [Inject(Optional = true)] private BoardPieceItemSystem? itemSystem = null;

    public Item? Item { get; set; }

    /// <summary>Whether it was taken already.</summary>
    [Stored("picked")] public bool Picked { get; set; }

    /// <summary>Whose record tells that it was taken, where it has none of its own.</summary>
    public GameObject? Giver { get; set; }

    /// <summary>Where it comes from, as the <see cref="ItemLedger"/> call it.</summary>
    public string Place => ItemLedger.SourceIdOf(Giver ?? GameObject);

    /// <summary>Whether it belongs to the winner of the battle on its board, however that is won, and can't be taken before.</summary>
    public bool IsPrize { get; init; }

    /// <summary>What the child has spent in the same move stays away, as what it got for that stays with the child.</summary>
    public override void Undo()
    {
        if (Picked && Item is not null && itemSystem?.TakeBack(Item, Place) != false) Picked = false;
    }

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        await base.OnEnter(piece, board);
        if (!IsPrize) Pick(board);
    }

    public override async Task OnEaten(BoardPiece piece, Board board)
    {
        await base.OnEaten(piece, board);
        if (!IsPrize) Pick(board);
    }

    /// <summary>Gives it to the child and takes it off the board. What the child can't carry stays where it is.</summary>
    public void Pick(Board board)
    {
        if (IsPrize) Giver = board.GameObject.AllBelow<BattleRuler>().FirstOrDefault(battle => battle.BattleBoard == board)?.GameObject;
        if (Picked || Item is null || itemSystem is null || !itemSystem.PickUp(this)) return;
        Picked = true;
        if (BoardPiece is { } piece && board.ContainsPiece(piece)) board.RemovePiece(piece);
    }

    protected override void OnEnabled() => itemSystem?.Enable(this);

    protected override void OnDisabled() => itemSystem?.Disable(this);
}
