namespace Pawnhollow;

/// <summary>Gives something to the child each time its piece is taken: first the better thing, then another one.</summary>
[Stored("BoardPieceItemSpawner")]
public sealed class BoardPieceItemSpawner : BoardPieceInteractor
{
    [Inject] private BoardPieceItemSystem boardPieceItemSystem = null!;

    private Item? lastGiven;

    /// <summary>What the first captures give.</summary>
    public required Item SpawnItem { get; init; }

    /// <summary>How many of it there were.</summary>
    [Stored("itemSpawnCount")] public int ItemSpawnCount { get; private set; }

    public int ItemSpawnMultiplicity { get; init; } = 1;

    /// <summary>What the captures after that give, if anything.</summary>
    public Item? ItemFallingBack { get; init; }

    [Stored("itemFallingBackSpawnCount")] public int ItemFallingBackSpawnCount { get; private set; }

    public int ItemFallingBackSpawnMultiplicity { get; init; } = int.MaxValue;

    public override Task OnEaten(BoardPiece piece, Board board)
    {
        lastGiven = Next();
        if (lastGiven is { } item)
        {
            var cell = Cell.At(GameObject.WorldPosition);
            _ = boardPieceItemSystem.Run(() => boardPieceItemSystem.SpawnAndPickUp(item, cell, GameObject));
        }
        return base.OnEaten(piece, board);
    }

    /// <summary>The next capture gives it again, unless the child has spent it already.</summary>
    public override void Undo()
    {
        if (lastGiven is not { } item) return;
        lastGiven = null;
        if (!boardPieceItemSystem.TakeBack(item, ItemLedger.SourceIdOf(GameObject))) return;
        if (item == SpawnItem) ItemSpawnCount--;
        else ItemFallingBackSpawnCount--;
    }

    private Item? Next()
    {
        if (ItemSpawnCount < ItemSpawnMultiplicity)
        {
            ItemSpawnCount++;
            return SpawnItem;
        }
        if (ItemFallingBack is null || ItemFallingBackSpawnCount >= ItemFallingBackSpawnMultiplicity) return null;
        ItemFallingBackSpawnCount++;
        return ItemFallingBack;
    }
}
