using System.Numerics;

namespace Pawnhollow;

/// <summary>The bag at the edge of the screen: it opens the inventory and swallows what the child finds.</summary>
public sealed class InventoryToggler : Group
{
    private readonly Button button;
    private readonly Image open = new("bag-filling");
    private readonly NewItemBadge badge = new();
    private readonly HoldCounter holdCounter;

    [Inject] private readonly NewItemTracker tracker = null!;

    public InventoryToggler() : base("Inventory")
    {
        holdCounter = new HoldCounter(Refresh);
        button = new Button("bag", clicked: OnClick, name: "bag").Fill();
        this.Holding(button, open.Fill(), badge.At(Anchor.TopRight, -12, -8));
        open.GameObject.Active = false;
        this.Sized(88, 94);
    }

    /// <summary>What a touch opens.</summary>
    public Action? Opened { get; set; }

    /// <summary>Keeps the bag open until it is disposed. Several can do so.</summary>
    public IDisposable HoldOpen() => holdCounter.Take();

    /// <summary>Grows for a moment, as if it had swallowed something.</summary>
    public async Task Bump()
    {
        await RealTween(0.2, Ease.BackOut, t => GameObject.Scale = new Vector2(1 + 0.15f * t));
        await RealTween(0.2, Ease.ExpoOut, t => GameObject.Scale = new Vector2(1.15f - 0.15f * t));
    }

    protected override void Update() => badge.Shown = tracker.IsOnBag;

    private void OnClick() => Opened?.Invoke();

    private void Refresh()
    {
        if (!IsAlive) return;
        open.GameObject.Active = holdCounter.Any;
        button.Opacity = holdCounter.Any ? 0 : 1;
    }
}
