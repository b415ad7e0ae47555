using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The piece bar, with a slot for each piece type. Owned pieces come first, then the empty slots. Follows the inventory; the added
/// controllers handle the touches.
/// </summary>
public sealed class ChessPieceMenuView : Element, IChessPieceMenuViewController
{
    private const float SlotWidth = 86;
    private const float Side = 18;
    private const double MoveTime = 0.3;

    private readonly List<ChessPieceView> chessPieceViews;
    private readonly List<IChessPieceMenuViewController> controllers = [];
    private readonly Dictionary<ChessPieceView, Routine> changes = [];

    /// <summary>Slot index of each view, from the left.</summary>
    private readonly int[] slots;

    [Inject(Optional = true)] private readonly InventorySystem? inventorySystem = null;

    /// <summary>Bit mask of the views whose piece was owned at the last <see cref="Arrange"/>.</summary>
    private int arranged;

    /// <param name="chessPieceType">The item type of chess pieces.</param>
    /// <param name="views">The slots, from left to right.</param>
    public ChessPieceMenuView(ItemType chessPieceType, params IEnumerable<ChessPieceView> views) : base("Pieces")
    {
        ChessPieceType = chessPieceType;
        chessPieceViews = [.. views];
        slots = [.. Enumerable.Range(0, chessPieceViews.Count)];
        this.Sized(2 * Side + SlotWidth * chessPieceViews.Count, 78);
        Add(new Image("bar-ground").Fill());
        foreach (var view in chessPieceViews)
        {
            view.Menu = this;
            Add(Place(view.Sized(SlotWidth, 100), chessPieceViews.IndexOf(view)));
        }
    }

    public ItemType ChessPieceType { get; }

    public IReadOnlyList<ChessPieceView> ChessPieceViews => chessPieceViews;

    /// <summary>Letter of the type that the player's piece has now.</summary>
    public string? Chosen
    {
        get;
        set
        {
            field = value;
            foreach (var view in chessPieceViews) view.Chosen = view.PieceId == value;
        }
    }

    public ChessPieceView? GetChessPieceView(string id) => chessPieceViews.Find(view => view.PieceId == id);

    /// <summary>Whether the player has the piece, which may still be flying to its slot.</summary>
    public bool Owns(string id) => Pieces().Any(one => one.View.PieceId == id && inventorySystem!.Inventory.Count(one.Piece) > 0);

    public void AddController(IChessPieceMenuViewController controller)
    {
        if (!controllers.Contains(controller)) controllers.Add(controller);
    }

    public void RemoveController(IChessPieceMenuViewController controller) => controllers.Remove(controller);

    public void RemoveAllControllers() => controllers.Clear();

    /// <summary>Whether this slot shows its piece, and no other one does.</summary>
    public bool IsOnlyVisible(ChessPieceView button) => chessPieceViews.TrueForAll(view => view.Visible == (view == button));

    /// <summary>Shows or hides the owned pieces in their slots with an animation. The slots stay.</summary>
    public async Task ShowActivePieces(bool show)
    {
        var owned = chessPieceViews.FindAll(view => view.Amount > 0);
        await Tween(0.5, show ? Ease.BounceOut : Ease.BackIn, t =>
        {
            foreach (var view in owned) view.Root.Scale = new Vector2(show ? t : 1 - t);
        });
    }

    /// <summary>Shows the current amounts without animation.</summary>
    public void Refresh()
    {
        Arrange();
        foreach (var (view, amount) in Amounts())
        {
            view.Visible = amount > 0;
            view.Amount = amount;
        }
    }

    public void OnPointerDown(ChessPieceView button, Vector2 place) => NotifyControllers(controller => controller.OnPointerDown(button, place));

    public void OnBeginDrag(ChessPieceView button, Vector2 place) => NotifyControllers(controller => controller.OnBeginDrag(button, place));

    public void OnDrag(ChessPieceView button, Vector2 place) => NotifyControllers(controller => controller.OnDrag(button, place));

    public void OnEndDrag(ChessPieceView button, Vector2 place) => NotifyControllers(controller => controller.OnEndDrag(button, place));

    protected override void OnStarted() => Refresh();

    protected override void Update()
    {
        Arrange();
        foreach (var (view, amount) in Amounts())
        {
            if (amount == view.Amount || changes.GetValueOrDefault(view) is { IsRunning: true }) continue;
            changes[view] = view.Run(() => view.SetState(amount > 0, amount));
        }
    }

    private void NotifyControllers(Action<IChessPieceMenuViewController> notify)
    {
        foreach (var controller in controllers.ToArray()) notify(controller);
    }

    private static ChessPieceView Place(ChessPieceView view, int slot) => view.At(Anchor.BottomLeft, Side + SlotWidth * slot, 0);

    /// <summary>Sorts the slots, owned pieces first. Uses the real amounts, so that a flying piece lands in its final slot.</summary>
    private void Arrange()
    {
        var owned = 0;
        foreach (var (view, piece) in Pieces())
        {
            if (inventorySystem!.Inventory.Count(piece) > 0) owned |= 1 << chessPieceViews.IndexOf(view);
        }
        if (owned == arranged) return;
        arranged = owned;
        var slot = 0;
        foreach (var view in chessPieceViews.OrderBy(view => (owned >> chessPieceViews.IndexOf(view) & 1) == 0))
        {
            ref var place = ref slots[chessPieceViews.IndexOf(view)];
            var distance = SlotWidth * (place - slot);
            Place(view, place = slot++);
            if (view.Visible && distance != 0) _ = view.Run(() => SlideToSlot(view, distance));
        }
    }

    private static async Task SlideToSlot(ChessPieceView view, float distance)
    {
        try
        {
            await RealTween(MoveTime, Ease.QuadInOut, t => view.Shift = new Vector2(distance * (1 - t), 0));
        }
        finally
        {
            // Also reset it if a shop hid the bar during the animation.
            view.Shift = default;
        }
    }

    private IEnumerable<(ChessPieceView View, int Amount)> Amounts() =>
        Pieces().Select(one => (one.View, inventorySystem!.GetDisplayedAmount(one.Piece)));

    private IEnumerable<(ChessPieceView View, ChessPiece Piece)> Pieces()
    {
        if (inventorySystem is null || !inventorySystem.Inventory.ContainsLayer(ChessPieceType)) yield break;
        foreach (var piece in inventorySystem.Inventory.GetLayer(ChessPieceType).Items.OfType<ChessPiece>())
        {
            if (GetChessPieceView(piece.Id) is { } view) yield return (view, piece);
        }
    }
}
