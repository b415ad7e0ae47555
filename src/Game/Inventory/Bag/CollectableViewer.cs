namespace Pawnhollow;

/// <summary>Shows an item with its picture and name. The item hops on a tap.</summary>
public sealed class CollectableViewer : InventoryItemTypeViewer
{
    private readonly Group shown = new("Shown");
    private readonly Image itemImage = new Image { KeepsShape = true }.Fill(40, 60, 40, 120);
    private readonly Tag itemText = new Tag("", 32, "paper").At(Anchor.Bottom, 0, 40);

    [Inject] private readonly InventorySystem inventorySystem = null!;

    public CollectableViewer(ItemType itemType) : base(itemType)
    {
        Add(shown.Holding(new Image("effects/glow") { KeepsShape = true }.Fill(), itemImage, itemText));
        // Without a touch area, a tap on the item would close the bag.
        var touches = new TouchArea();
        touches.Clicked += _ => Bump(shown);
        shown.GameObject.Add(touches);
        shown.GameObject.Active = false;
    }

    protected override void OnCreated() => inventorySystem.InventorySet += RefreshName;

    protected override void OnDestroyed() => inventorySystem.InventorySet -= RefreshName;

    protected override void Show(Item? item)
    {
        shown.GameObject.Active = item is not null;
        if (item is null) return;
        itemImage.Picture = item.Body is { } body ? Game.Content.Get<Picture>(body) : null;
        RefreshName(inventorySystem.Inventory);
        Bump(shown);
    }

    /// <summary>Reads the name again, because the language may have changed.</summary>
    private void RefreshName(Inventory inventory)
    {
        itemText.Text = Item?.Label ?? "";
        itemText.GameObject.Active = itemText.Text.Length > 0;
    }
}
