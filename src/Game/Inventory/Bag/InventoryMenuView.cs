using System.Numerics;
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

    public InventoryMenuView(InventoryView inventoryView, InventoryItemViewer inventoryItemViewer) : base("Bag screen")
    {
        (InventoryView, InventoryItemViewer) = (inventoryView, inventoryItemViewer);
        Haze.Colour = new SKColor(0xff, 0xea, 0xc0, 107);
        Page.Holding(
            inventoryItemViewer.For(
                wide: viewer => Place(viewer, 360, 552, -396, -2, 1),
                square: viewer => Place(viewer, 360, 552, -316, -2, 0.82f),
                upright: viewer => Place(viewer, 360, 552, 0, 275, 1.15f)),
            inventoryView.For(
                wide: view => Place(view, 756, 515, 200, 1, 1),
                square: view => Place(view, 756, 515, 170, 1, 0.74f),
                upright: view => Place(view, 756, 515, 0, -370, 0.86f)),
            MakeCross().For(
                wide: button => button.At(Anchor.Middle, 542, 222),
                square: button => button.At(Anchor.Middle, 428, 165),
                upright: button => button.At(Anchor.Middle, 286, -175)));
        inventoryView.SlotSelected += ShowChosen;
        inventoryView.LayerSelected += _ => TurnPage();
    }

    public InventoryView InventoryView { get; }

    public InventoryItemViewer InventoryItemViewer { get; }

    /// <summary>Whether the child can use it. While something shows itself there, it only looks on.</summary>
    public bool Interactable { get => Page.Touchable; set => Page.Touchable = value; }

    protected override bool MayLeave => Interactable;

    protected override async Task Come()
    {
        InventoryItemViewer.Thing.Active = false;
        InventoryView.Refresh();
        _ = Run(async () =>
        {
            // What is chosen pops up beside the bag, which is seen first.
            await Seconds(0.15);
            TurnPage();
        });
        await base.Come();
    }

    /// <summary>Gets ready what the child will see, so that the bag opens at once.</summary>
    protected override void Started()
    {
        _ = Run(Rehearse);
        var kinds = InventoryView.Layers.Select(layer => layer.ItemType).ToHashSet();
        var items = itemDatabase.Items.Where(item => item.Body is not null && kinds.Contains(item.ItemType));
        _ = Game.Display.Pictures.Load([.. items.Select(item => item.Body!), .. Kit.Select(name => "interface/kit#" + name)]);
    }

    /// <summary>
    /// Opens the bag for a moment that nobody sees, while the scene is still covered: the first time takes far longer than all others.
    /// </summary>
    private async Task Rehearse()
    {
        Page.Opacity = BarelyThere;
        Page.Thing.Active = true;
        InventoryView.Refresh();
        await Frame();
        await EndOfFrame();
        if (!IsOpen) Page.Thing.Active = false;
    }

    private static T Place<T>(T element, float width, float height, float x, float y, float size) where T : Element
    {
        element.Sized(width, height).At(Anchor.Middle, x, y).Sized(width, height);
        element.Thing.Scale = new Vector2(size);
        return element;
    }

    /// <summary>Shows what is chosen on the page that is seen now. Where nothing is, the first thing is chosen.</summary>
    private void TurnPage()
    {
        if (!IsOpen) return;
        InventoryView.Refresh();
        InventoryItemViewer.Thing.Active = true;
        var layer = InventoryView.SelectedLayer;
        InventoryItemViewer.CurrentItemType = layer.ItemType;
        var shown = InventoryItemViewer.GetCurrentItemForType(layer.ItemType);
        layer.Selected ??= layer.Slots.FirstOrDefault(slot => slot.Collected && (shown is null || slot.Item == shown));
    }

    private void ShowChosen(InventoryLayerView layer) => InventoryItemViewer.SetCurrentItemForType(layer.ItemType, layer.Selected?.Item);
}
