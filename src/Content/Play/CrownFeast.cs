namespace Pawnhollow.Content;

/// <summary>Celebrates each new crown, as soon as nothing else goes on any more.</summary>
public sealed class CrownFeast(WonScreen screen) : Component
{
    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly BoardPieceItemSystem items = null!;

    private int known;

    /// <summary>Whether the child could play on.</summary>
    private bool IsQuiet => !items.IsPickingItem && Thing.Scene.All<LeaderModeRules>()
        .Any(rules => rules.PlayerTurn && rules.Thing.FindAbove<BoardController>()?.CurrentState == BoardController.State.Playing);

    protected override void Started()
    {
        Count(inventorySystem.Inventory);
        inventorySystem.InventorySet += Count;
        inventorySystem.ItemAmounted += OnItemAmounted;
    }

    protected override void Destroyed()
    {
        inventorySystem.InventorySet -= Count;
        inventorySystem.ItemAmounted -= OnItemAmounted;
    }

    private void Count(Inventory inventory) => known = inventory.Count(Game.Content.Get<Item>("crown"));

    private void OnItemAmounted(ItemChange change)
    {
        if (!change.Item.ItemType.IsCrown) return;
        if (change.Amount > known) _ = Run(() => Celebrate(change.Amount));
        known = change.Amount;
    }

    private async Task Celebrate(int crowns)
    {
        await Until(() => IsQuiet && !screen.IsOpen);
        var hand = Thing.Scene.Find<HelpingHand>();
        if (hand is not null) hand.Enabled = false;
        await screen.Celebrate(crowns);
        if (hand is not null) hand.Enabled = true;
    }
}
