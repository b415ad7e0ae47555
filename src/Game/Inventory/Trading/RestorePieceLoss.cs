namespace Pawnhollow;

/// <summary>
/// Gives back at the start of a level the pieces that were lost in battles: as many as it needs, and one for each friend who was freed
/// from a jail there.
/// </summary>
public sealed class RestorePieceLoss : Component
{
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public int MinPieceCountAtLevelStart { get; init; }

    /// <summary>With prisoners of one kind. Without a choice, all jails of the scene, each kind by itself.</summary>
    public IReadOnlyList<BoardJail>? JailDoors { get; init; }

    public void AddPiecesIfJailsAreOpen()
    {
        if (JailDoors is not null) AddPieces(JailDoors);
        else foreach (var same in GameObject.Scene.All<BoardJail>(includeInactive: true).GroupBy(jail => jail.PieceItem).ToArray()) AddPieces([.. same]);
    }

    /// <summary>Who has more keeps it.</summary>
    public void ChangeAmount(int amount, ChessPiece piece)
    {
        var held = inventorySystem.Inventory.Count(piece);
        if (held < amount) inventorySystem.Inventory.AddItem(piece, amount - held);
    }

    protected override void OnStarted() => AddPiecesIfJailsAreOpen();

    private void AddPieces(IReadOnlyList<BoardJail> jails)
    {
        if (jails.Count == 0) return;
        var piece = jails[0].PieceItem;
        if (jails.FirstOrDefault(jail => jail.PieceItem != piece) is { } other)
            throw new InvalidOperationException($"Multiple piecess but of different types {piece} {other.PieceItem}");
        ChangeAmount(MinPieceCountAtLevelStart + jails.Count(jail => jail.Open), piece);
    }
}
