namespace Pawnhollow;

/// <summary>
/// Restores pieces that were lost in battles when a level starts: the minimum that the level needs, plus one for each open jail.
/// </summary>
public sealed class RestorePieceLoss : Component
{
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public int MinPieceCountAtLevelStart { get; init; }

    /// <summary>Jails with prisoners of the same type. If null, uses all jails of the scene, grouped by type.</summary>
    public IReadOnlyList<BoardJail>? JailDoors { get; init; }

    public void AddPiecesIfJailsAreOpen()
    {
        if (JailDoors is not null) AddPieces(JailDoors);
        else foreach (var same in GameObject.Scene.All<BoardJail>(includeInactive: true).GroupBy(jail => jail.PieceItem).ToArray()) AddPieces([.. same]);
    }

    /// <summary>Raises the amount of a piece to the given value. Never lowers it.</summary>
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
            throw new InvalidOperationException($"All {nameof(JailDoors)} must hold the same piece, but found {piece} and {other.PieceItem}.");
        ChangeAmount(MinPieceCountAtLevelStart + jails.Count(jail => jail.Open), piece);
    }
}
