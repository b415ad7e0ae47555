namespace Pawnhollow;

/// <summary>An item on a board. A piece collects it by entering its cell or capturing it.</summary>
[Stored("BoardPieceItem")]
public sealed class BoardPieceItem : BoardPieceInteractor, ICollectible
{
    [Inject(Optional = true)] private BoardPieceItemSystem? itemSystem = null;

    public Item? Item { get; set; }

    /// <summary>Whether the item has been collected.</summary>
    [Stored("picked")] public bool Picked { get; set; }

    /// <summary>
    /// The object whose save ID is recorded as the source, for items without a save ID of their own. For a prize it is the battle.
    /// </summary>
    public GameObject? Giver { get; set; }

    /// <summary>Source ID for the <see cref="ItemLedger"/>.</summary>
    public string SourceId => ItemLedger.SourceIdOf(Giver ?? GameObject);

    /// <summary>
    /// Whether it is the prize of the battle on its board. Pieces can't collect it; the winner gets it, however the battle is won.
    /// </summary>
    public bool IsPrize { get; init; }

    /// <summary>
    /// Takes the item back from the player. If it was spent in the same move it stays collected, because the purchase is kept too. Cards and
    /// outfits also stay: the player has seen them arrive on a screen of their own.
    /// </summary>
    public override void Undo()
    {
        if (Picked && Item is not (null or Card or Outfit) && itemSystem?.TakeBack(Item, SourceId) != false) Picked = false;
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

    /// <summary>Adds the item to the inventory and removes it from the board. It stays there if the inventory refuses it.</summary>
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
