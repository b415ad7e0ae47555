namespace Pawnhollow;

/// <summary>
/// Gives the player an item each time this piece is captured: first <see cref="SpawnItem"/>, later <see cref="ItemFallingBack"/>.
/// </summary>
[Stored("BoardPieceItemSpawner")]
public sealed class BoardPieceItemSpawner : BoardPieceInteractor
{
    [Inject] private BoardPieceItemSystem boardPieceItemSystem = null!;

    private Item? lastGiven;

    /// <summary>The item for the first captures.</summary>
    public required Item SpawnItem { get; init; }

    /// <summary>Number of <see cref="SpawnItem"/>s given so far.</summary>
    [Stored("itemSpawnCount")] public int ItemSpawnCount { get; private set; }

    public int ItemSpawnMultiplicity { get; init; } = 1;

    /// <summary>The item for later captures, or null.</summary>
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

    /// <summary>Takes the last item back, so that the next capture gives it again. Does nothing if the player has spent it.</summary>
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
