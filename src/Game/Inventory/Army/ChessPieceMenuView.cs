using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The bar with the child's chess pieces, a seat for each kind. It follows the inventory by itself; those who are plugged in decide
/// what a touch means.
/// </summary>
public sealed class ChessPieceMenuView : Element
{
    private const float SeatWidth = 86;
    private const float Side = 18;

    private readonly List<ChessPieceView> chessPieceViews;
    private readonly List<IChessPieceMenuViewController> controllers = [];
    private readonly Dictionary<ChessPieceView, Routine> changes = [];

    [Inject(Optional = true)] private readonly InventorySystem? inventorySystem = null;

    /// <param name="chessPieceType">The kind of items that are chess pieces.</param>
    /// <param name="views">The seats, from left to right.</param>
    public ChessPieceMenuView(ItemType chessPieceType, params IEnumerable<ChessPieceView> views) : base("Pieces")
    {
        ChessPieceType = chessPieceType;
        chessPieceViews = [.. views];
        this.Sized(2 * Side + SeatWidth * chessPieceViews.Count, 78);
        Add(new Image("bar-ground").Fill());
        foreach (var view in chessPieceViews)
        {
            view.Menu = this;
            Add(view.Sized(SeatWidth, 100).At(Anchor.BottomLeft, Side + SeatWidth * chessPieceViews.IndexOf(view), 0));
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

    protected override void Started() => Refresh();

    protected override void Step()
    {
        foreach (var (view, amount) in Amounts())
        {
            if (amount == view.Amount || changes.GetValueOrDefault(view) is { IsRunning: true }) continue;
            changes[view] = view.Run(() => view.SetState(amount > 0, amount));
        }
    }

    private IEnumerable<(ChessPieceView View, int Amount)> Amounts()
    {
        if (inventorySystem is null || !inventorySystem.Inventory.ContainsLayer(ChessPieceType)) yield break;
        foreach (var piece in inventorySystem.Inventory.GetLayer(ChessPieceType).Items.OfType<ChessPiece>())
        {
            if (GetChessPieceView(piece.Id) is { } view) yield return (view, inventorySystem.GetSeenAmount(piece));
        }
    }
}
