using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The screen with the bag: its pages, and beside them what is chosen, large. It closes by its cross, by Escape, and by a touch on the
/// world behind it.
/// </summary>
public sealed class InventoryMenuView : Group
{
    private const float Rise = 60;

    /// <summary>Too little to be seen, and enough to be painted.</summary>
    private const float BarelyThere = 0.004f;

    private static readonly string[] Kit =
    [
        "panel", "tab-rest", "tab-chosen", "frame-well", "frame-well-chosen", "frame-chosen", "sign-locked", "pad-waits",
        "round-button-rest", "label",
    ];

    private static readonly SKColor Haze = new(0xff, 0xea, 0xc0, 107);

    private readonly Cover haze;
    private readonly Group sheet = new("Sheet");
    private readonly Handlers<bool> visibleChanged = new();

    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    public InventoryMenuView(InventoryView inventoryView, InventoryItemViewer inventoryItemViewer) : base("Bag screen")
    {
        (InventoryView, InventoryItemViewer) = (inventoryView, inventoryItemViewer);
        Add(haze = new Cover(Close) { Colour = Haze });
        Add(sheet.Holding(
            inventoryItemViewer.For(
                wide: viewer => Place(viewer, 360, 552, -396, -2, 1),
                square: viewer => Place(viewer, 360, 552, -328, -2, 0.84f),
                upright: viewer => Place(viewer, 360, 552, 0, 275, 1.15f)),
            inventoryView.For(
                wide: view => Place(view, 756, 515, 200, 1, 1),
                square: view => Place(view, 756, 515, 170, 1, 0.74f),
                upright: view => Place(view, 756, 515, 0, -370, 0.86f)),
            new Button(icon: "close", clicked: Close).For(
                wide: button => button.At(Anchor.Middle, 542, 222),
                square: button => button.At(Anchor.Middle, 428, 165),
                upright: button => button.At(Anchor.Middle, 286, -175))).With(new KeyTaker(Key.Escape, Close)));
        haze.Thing.Active = sheet.Thing.Active = false;
        inventoryView.SlotSelected += ShowChosen;
        inventoryView.LayerSelected += _ => TurnPage();
    }

    public InventoryView InventoryView { get; }

    public InventoryItemViewer InventoryItemViewer { get; }

    public bool Visible => haze.Thing.Active;

    /// <summary>Whether the child can use it. While something shows itself there, it only looks on.</summary>
    public bool Interactable { get => sheet.Touchable; set => sheet.Touchable = value; }

    public event Action<bool> VisibleChanged { add => visibleChanged.Add(value); remove => visibleChanged.Remove(value); }

    public void Open()
    {
        if (Visible) return;
        StopRoutines();
        haze.Thing.Active = sheet.Thing.Active = true;
        InventoryItemViewer.Thing.Active = false;
        InventoryView.Refresh();
        visibleChanged.Raise(true);
        Play("open");
        _ = Run(async () =>
        {
            haze.Opacity = 0;
            _ = haze.FadeTo(1);
            _ = Run(async () =>
            {
                // What is chosen pops up beside the bag, which is seen first.
                await RealSeconds(0.15);
                TurnPage();
            });
            await RealTween(0.3, Ease.BackOut, t =>
            {
                sheet.Opacity = Math.Min(1, 0.3f + t);
                sheet.Shift = new Vector2(0, -Rise * (1 - t));
            });
        });
    }

    public void Close()
    {
        if (!Visible || !Interactable) return;
        StopRoutines();
        Play("close");
        _ = Run(async () =>
        {
            _ = haze.FadeTo(0, 0.18);
            await RealTween(0.18, Ease.QuadIn, t =>
            {
                sheet.Opacity = 1 - t;
                sheet.Shift = new Vector2(0, -Rise * t);
            });
            haze.Thing.Active = sheet.Thing.Active = false;
            visibleChanged.Raise(false);
        });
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
        sheet.Opacity = BarelyThere;
        sheet.Thing.Active = true;
        InventoryView.Refresh();
        await Frame();
        await EndOfFrame();
        sheet.Thing.Active = false;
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
        if (!Visible) return;
        InventoryView.Refresh();
        InventoryItemViewer.Thing.Active = true;
        var layer = InventoryView.SelectedLayer;
        InventoryItemViewer.CurrentItemType = layer.ItemType;
        var shown = InventoryItemViewer.GetCurrentItemForType(layer.ItemType);
        layer.Selected ??= layer.Slots.FirstOrDefault(slot => slot.Collected && (shown is null || slot.Item == shown));
    }

    private void ShowChosen(InventoryLayerView layer) => InventoryItemViewer.SetCurrentItemForType(layer.ItemType, layer.Selected?.Item);

    private void Play(string sound) => audio?.PlayAtCamera(new AudioEvent("effects/" + sound));
}
