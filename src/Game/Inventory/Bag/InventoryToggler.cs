using System.Numerics;

namespace Pawnhollow;

/// <summary>The bag button. Opens the inventory and is the target of the fly animation of collected items.</summary>
public sealed class InventoryToggler : Group
{
    private readonly Button button;
    private readonly NewItemBadge badge = new();
    private readonly HoldCounter holdCounter;

    [Inject] private readonly NewItemTracker tracker = null!;

    public InventoryToggler() : base("Inventory")
    {
        holdCounter = new HoldCounter(Refresh);
        button = new Button("bag", clicked: OnClick, name: "bag").Fill();
        this.Holding(button, badge.At(Anchor.TopRight, -12, -8));
        this.Sized(88, 94);
    }

    /// <summary>Called when the button is clicked.</summary>
    public Action? Opened { get; set; }

    /// <summary>Shows the bag open until the returned object is disposed. Calls can overlap.</summary>
    public IDisposable HoldOpen() => holdCounter.Take();

    /// <summary>Grows for a moment, when an item has arrived.</summary>
    public async Task Pulse()
    {
        await RealTween(0.2, Ease.BackOut, t => GameObject.Scale = new Vector2(1 + 0.15f * t));
        await RealTween(0.2, Ease.ExpoOut, t => GameObject.Scale = new Vector2(1.15f - 0.15f * t));
    }

    protected override void Update() => badge.Shown = tracker.IsOnBag;

    private void OnClick() => Opened?.Invoke();

    private void Refresh()
    {
        if (IsAlive) button.Picture = holdCounter.Any ? "bag-filling" : "bag";
    }
}
