using SkiaSharp;

namespace Pawnhollow;

/// <summary>The bag screen: its pages, and a large view of the selected item beside them.</summary>
public sealed class InventoryMenuView : Sheet
{
    /// <summary>Opacity at which nothing is visible but everything is painted.</summary>
    private const float InvisibleOpacity = 0.004f;

    private static readonly string[] Kit =
    [
        "panel", "tab-rest", "tab-chosen", "frame-well", "frame-well-chosen", "frame-chosen", "sign-locked", "pad-waits",
        "round-button-rest", "label",
    ];

    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject] private readonly NewItemTracker tracker = null!;

    public InventoryMenuView(InventoryView inventoryView, InventoryItemViewer inventoryItemViewer) : base("Bag screen")
    {
        (InventoryView, InventoryItemViewer) = (inventoryView, inventoryItemViewer);
        DimLayer.Colour = new SKColor(0xff, 0xea, 0xc0, 107);
        Page.Holding(
            inventoryItemViewer.Sized(360, 552).For(
                wide: viewer => viewer.Scaled(1).At(Anchor.Middle, -396, -2),
                standard: viewer => viewer.Scaled(0.92f).At(Anchor.Middle, -295, -2),
                portrait: viewer => viewer.Scaled(1.15f).At(Anchor.Middle, 0, 275)),
            inventoryView.Sized(756, 515).For(
                wide: view => view.Scaled(1).At(Anchor.Middle, 200, 1),
                standard: view => view.Scaled(0.74f).At(Anchor.Middle, 182, 1),
                portrait: view => view.Scaled(0.86f).At(Anchor.Middle, 0, -370)),
            CreateCloseButton(isPrimary: true).For(
                wide: button => button.At(Anchor.Middle, 542, 222),
                standard: button => button.At(Anchor.Middle, 436, 165),
                portrait: button => button.At(Anchor.Middle, 286, -175)));
        inventoryView.SlotSelected += ShowChosen;
        inventoryView.LayerSelected += _ => TurnPage();
    }

    public InventoryView InventoryView { get; }

    public InventoryItemViewer InventoryItemViewer { get; }

    /// <summary>Whether the player can use and close the bag. False while an animation presents a new item.</summary>
    public bool Interactable { get => Page.Touchable; set => Page.Touchable = value; }

    protected override bool CanClose => Interactable;

    protected override async Task AnimateIn()
    {
        InventoryItemViewer.GameObject.Active = false;
        InventoryView.Refresh();
        tracker.OnBagOpened();
        _ = Run(async () =>
        {
            // Show the selected item slightly later than the bag, which should be noticed first.
            await Seconds(0.15);
            TurnPage();
        });
        await base.AnimateIn();
    }

    /// <summary>Preloads the pictures and the layout, so that the bag opens without delay.</summary>
    protected override void OnStarted()
    {
        _ = Run(Prewarm);
        var kinds = InventoryView.Layers.Select(layer => layer.ItemType).ToHashSet();
        var items = itemDatabase.Items.Where(item => item.Body is not null && kinds.Contains(item.ItemType));
        _ = Game.Display.Pictures.Load([.. items.Select(item => item.Body!), .. Kit.Select(name => "interface/kit#" + name)]);
    }

    /// <summary>
    /// Opens the bag invisibly for one frame while the scene is still covered, because the first layout takes far longer than later ones.
    /// </summary>
    private async Task Prewarm()
    {
        Page.Opacity = InvisibleOpacity;
        Page.GameObject.Active = true;
        InventoryView.Refresh();
        await Frame();
        await EndOfFrame();
        if (!IsOpen) Page.GameObject.Active = false;
    }

    /// <summary>Shows the selected item of the current page. If there is none, selects the first item.</summary>
    private void TurnPage()
    {
        if (!IsOpen) return;
        InventoryView.Refresh();
        InventoryItemViewer.GameObject.Active = true;
        var layer = InventoryView.SelectedLayer;
        InventoryItemViewer.CurrentItemType = layer.ItemType;
        tracker.OnPageShown(layer.ItemType);
        var shown = InventoryItemViewer.GetCurrentItemForType(layer.ItemType);
        layer.Selected ??= layer.Slots.FirstOrDefault(slot => slot.Collected && (shown is null || slot.Item == shown));
    }

    private void ShowChosen(InventoryLayerView layer)
    {
        var chosen = layer.Selected?.Item;
        InventoryItemViewer.SetCurrentItemForType(layer.ItemType, chosen);
        if (chosen is not null) tracker.RemoveLast(chosen);
    }
}
