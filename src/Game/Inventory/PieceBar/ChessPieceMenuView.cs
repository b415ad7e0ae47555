using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The bar with the child's chess pieces, a seat for each kind. Those that the child has sit side by side, and the empty seats behind
/// them. It follows the inventory by itself; those who are plugged in decide what a touch means.
/// </summary>
public sealed class ChessPieceMenuView : Element
{
    private const float SeatWidth = 86;
    private const float Side = 18;
    private const double MovingUp = 0.3;

    private readonly List<ChessPieceView> chessPieceViews;
    private readonly List<IChessPieceMenuViewController> controllers = [];
    private readonly Dictionary<ChessPieceView, Routine> changes = [];

    /// <summary>Where each of them sits, from the left.</summary>
    private readonly int[] seats;

    [Inject(Optional = true)] private readonly InventorySystem? inventorySystem = null;

    /// <summary>Who had a piece when the seats were given, a bit for each view.</summary>
    private int arranged;

    /// <param name="chessPieceType">The kind of items that are chess pieces.</param>
    /// <param name="views">The seats, from left to right.</param>
    public ChessPieceMenuView(ItemType chessPieceType, params IEnumerable<ChessPieceView> views) : base("Pieces")
    {
        ChessPieceType = chessPieceType;
        chessPieceViews = [.. views];
        seats = [.. Enumerable.Range(0, chessPieceViews.Count)];
        this.Sized(2 * Side + SeatWidth * chessPieceViews.Count, 78);
        Add(new Image("bar-ground").Fill());
        foreach (var view in chessPieceViews)
        {
            view.Menu = this;
            Add(Place(view.Sized(SeatWidth, 100), chessPieceViews.IndexOf(view)));
        }
    }

    public ItemType ChessPieceType { get; }

    public IReadOnlyList<ChessPieceView> ChessPieceViews => chessPieceViews;

    /// <summary>The kind that the child's own piece is just now, by its letter.</summary>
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

    public void AddController(IChessPieceMenuViewController controller)
    {
        if (!controllers.Contains(controller)) controllers.Add(controller);
    }

    public void RemoveController(IChessPieceMenuViewController controller) => controllers.Remove(controller);

    public void RemoveAllControllers() => controllers.Clear();

    public bool IsOnlyVisible(ChessPieceView button) => chessPieceViews.TrueForAll(view => view.Visible == (view == button));

    /// <summary>Lets the pieces that the child has come out of their seats, or sink into them.</summary>
    public async Task ShowActivePieces(bool show)
    {
        var owned = chessPieceViews.FindAll(view => view.Amount > 0);
        await Tween(0.5, show ? Ease.BounceOut : Ease.BackIn, t =>
        {
            foreach (var view in owned) view.Root.Scale = new Vector2(show ? t : 1 - t);
        });
    }

    /// <summary>Shows at once what the child has.</summary>
    public void Refresh()
    {
        Arrange();
        foreach (var (view, amount) in Amounts())
        {
            view.Visible = amount > 0;
            view.Amount = amount;
        }
    }

    internal void Tell(Action<IChessPieceMenuViewController> what)
    {
        foreach (var controller in controllers.ToArray()) what(controller);
    }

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

    private static ChessPieceView Place(ChessPieceView view, int seat) => view.At(Anchor.BottomLeft, Side + SeatWidth * seat, 0);

    /// <summary>A piece that is still on its way flies to the seat in which it will stay.</summary>
    private void Arrange()
    {
        var owned = 0;
        foreach (var (view, piece) in Pieces())
        {
            if (inventorySystem!.Inventory.Count(piece) > 0) owned |= 1 << chessPieceViews.IndexOf(view);
        }
        if (owned == arranged) return;
        arranged = owned;
        var seat = 0;
        foreach (var view in chessPieceViews.OrderBy(view => (owned >> chessPieceViews.IndexOf(view) & 1) == 0))
        {
            ref var place = ref seats[chessPieceViews.IndexOf(view)];
            var way = SeatWidth * (place - seat);
            Place(view, place = seat++);
            if (view.Visible && way != 0) _ = view.Run(() => MoveUp(view, way));
        }
    }

    private static async Task MoveUp(ChessPieceView view, float way)
    {
        try
        {
            await RealTween(MovingUp, Ease.QuadInOut, t => view.Shift = new Vector2(way * (1 - t), 0));
        }
        finally
        {
            // Also when a shop has put the bar away meanwhile.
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
