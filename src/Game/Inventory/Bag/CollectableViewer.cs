namespace Pawnhollow;

/// <summary>Shows anything by its picture and its name.</summary>
public sealed class CollectableViewer : InventoryItemTypeViewer
{
    private readonly Group shown = new("Shown");
    private readonly Image itemImage = new Image { KeepsShape = true }.Fill(40, 60, 40, 120);
    private readonly Tag itemText = new Tag("", 32, "paper").At(Anchor.Bottom, 0, 40);

    [Inject] private readonly InventorySystem inventorySystem = null!;

    public CollectableViewer(ItemType itemType) : base(itemType)
    {
        Add(shown.Holding(new Image("effects/glow") { KeepsShape = true }.Fill(), itemImage, itemText));
        shown.GameObject.Active = false;
    }

    protected override void OnCreated() => inventorySystem.InventorySet += Reread;

    protected override void OnDestroyed() => inventorySystem.InventorySet -= Reread;

    protected override void Show(Item? item)
    {
        shown.GameObject.Active = item is not null;
        if (item is null) return;
        itemImage.Picture = item.Body is { } body ? Game.Content.Get<Picture>(body) : null;
        Reread(inventorySystem.Inventory);
        Bump(shown);
    }

    /// <summary>Its name can come in another language.</summary>
    private void Reread(Inventory inventory)
    {
        itemText.Text = Item?.Label ?? "";
        itemText.GameObject.Active = itemText.Text.Length > 0;
    }
}
