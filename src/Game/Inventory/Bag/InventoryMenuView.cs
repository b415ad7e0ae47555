using SkiaSharp;

namespace Pawnhollow;

/// <summary>The screen with the bag: its pages, and beside them what is chosen, large.</summary>
public sealed class InventoryMenuView : Sheet
{
    /// <summary>Too little to be seen, and enough to be painted.</summary>
    private const float BarelyThere = 0.004f;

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
            CreateCloseButton().For(
                wide: button => button.At(Anchor.Middle, 542, 222),
                standard: button => button.At(Anchor.Middle, 436, 165),
                portrait: button => button.At(Anchor.Middle, 286, -175)));
        inventoryView.SlotSelected += ShowChosen;
        inventoryView.LayerSelected += _ => TurnPage();
    }

    public InventoryView InventoryView { get; }

    public InventoryItemViewer InventoryItemViewer { get; }

    /// <summary>Whether the child can use it. While something shows itself there, it only looks on.</summary>
    public bool Interactable { get => Page.Touchable; set => Page.Touchable = value; }

    protected override bool CanClose => Interactable;

    protected override async Task AnimateIn()
    {
        InventoryItemViewer.GameObject.Active = false;
        InventoryView.Refresh();
        tracker.Open();
        _ = Run(async () =>
        {
            // What is chosen pops up beside the bag, which is seen first.
            await Seconds(0.15);
            TurnPage();
        });
        await base.AnimateIn();
    }

    /// <summary>Gets ready what the child will see, so that the bag opens at once.</summary>
    protected override void OnStarted()
    {
        _ = Run(Rehearse);
        var kinds = InventoryView.Layers.Select(layer => layer.ItemType).ToHashSet();
        var items = itemDatabase.Items.Where(item => item.Body is not null && kinds.Contains(item.ItemType));
        _ = Game.Display.Pictures.Load([.. items.Select(item => item.Body!), .. Kit.Select(name => "interface/kit#" + name)]);
    }

    /// <summary>
    /// Opens the bag for a moment that the child does not see, while the scene is still covered: the first time takes far longer than all others.
    /// </summary>
    private async Task Rehearse()
    {
        Page.Opacity = BarelyThere;
        Page.GameObject.Active = true;
        InventoryView.Refresh();
        await Frame();
        await EndOfFrame();
        if (!IsOpen) Page.GameObject.Active = false;
    }

    /// <summary>Shows what is chosen on the page that is seen now. Where nothing is, the first thing is chosen.</summary>
    private void TurnPage()
    {
        if (!IsOpen) return;
        InventoryView.Refresh();
        InventoryItemViewer.GameObject.Active = true;
        var layer = InventoryView.SelectedLayer;
        InventoryItemViewer.CurrentItemType = layer.ItemType;
        tracker.Turn(layer.ItemType);
        var shown = InventoryItemViewer.GetCurrentItemForType(layer.ItemType);
        layer.Selected ??= layer.Slots.FirstOrDefault(slot => slot.Collected && (shown is null || slot.Item == shown));
    }

    private void ShowChosen(InventoryLayerView layer)
    {
        var chosen = layer.Selected?.Item;
        InventoryItemViewer.SetCurrentItemForType(layer.ItemType, chosen);
        if (chosen is not null) tracker.Look(chosen);
    }
}
