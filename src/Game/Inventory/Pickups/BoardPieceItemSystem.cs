using System.Numerics;

namespace Pawnhollow;

/// <summary>Creates items on boards, adds collected items to the inventory, and plays the fly animations of pickups and payments.</summary>
public sealed class BoardPieceItemSystem : Component, IRewardService
{
    /// <summary>Seconds between two items that leave the same position.</summary>
    private const double Gap = 0.2;

    /// <summary>Maximum time between two payment items, in seconds.</summary>
    private const double PaymentGap = 0.12;

    /// <summary>Minimum time between two payment sounds, in seconds. Otherwise a fast payment rattles.</summary>
    private const double SoundGap = 0.05;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly AudioSystem audio = null!;

    private readonly List<BoardPieceItem> pieceItems = [];
    private readonly Canvas canvas = new("Flights", 10);
    private int flyingCount;

    /// <summary>Start of the fly animation for payments other than coins and crowns, which have counters.</summary>
    public Element? InventoryButton { get; init; }

    public InventoryItemCounterView? CoinCounter { get; init; }

    public InventoryItemCounterView? CrownCounter { get; init; }

    /// <summary>Played when a payment item takes off.</summary>
    public AudioEvent? AudioGoToPayment { get; init; }

    /// <summary>Played when the last coin of a payment has landed.</summary>
    public AudioEvent? AudioCashRegister { get; init; }

    /// <summary>The items whose objects are enabled.</summary>
    public IReadOnlyList<BoardPieceItem> PieceItems => pieceItems;

    /// <summary>True while a collected item plays its animation.</summary>
    public bool IsPickingItem => flyingCount > 0;

    public void Enable(BoardPieceItem pieceItem) => pieceItems.Add(pieceItem);

    public void Disable(BoardPieceItem pieceItem) => pieceItems.Remove(pieceItem);

    bool IRewardService.Give(string item, GameObject giver) =>
        Game.Content.Find<Item>(item) is { } found && AddInventoryItem(found, sourceId: ItemLedger.SourceIdOf(giver));

    ICollectible? IRewardService.Lay(string item, Board board, Cell cell, GameObject giver)
    {
        if (Game.Content.Find<Item>(item) is not { } found) return null;
        var spawned = Spawn(found, board, cell);
        spawned.Giver = giver;
        if (spawned.BoardPiece is { } piece) board.AddPiece(piece);
        return spawned;
    }

    /// <summary>Creates the object of an item on a cell. The caller must still add its piece to the board.</summary>
    public BoardPieceItem Spawn(Item item, Board board, Cell cell)
    {
        var spawned = Spawn(item, board, cell.Centre);
        if (spawned.BoardPiece is { } piece) piece.Cell = cell;
        return spawned;
    }

    /// <summary>Creates the object of an item at any position on a board. The caller must set the cell of its piece.</summary>
    public BoardPieceItem Spawn(Item item, Board board, Vector2 place)
    {
        var template = item.ItemTemplate
            ?? throw new ArgumentException($"Item {item.Name} has no ItemTemplate, so it cannot be placed on a board.");
        var gameObject = template();
        gameObject.Position = place;
        board.GameObject.Add(gameObject);
        var spawned = gameObject.Get<BoardPieceItem>();
        spawned.Item = item;
        return spawned;
    }

    /// <summary>
    /// Adds the item to the inventory and starts its fly animation. Returns false and leaves it on the board if the inventory refuses it.
    /// </summary>
    public bool PickUp(BoardPieceItem pieceItem)
    {
        if (pieceItem.Item is not { } item || !AddInventoryItem(item, sourceId: pieceItem.SourceId)) return false;
        var place = pieceItem.GameObject.WorldPosition + BodyFactory.Feet;
        pieceItem.GameObject.Active = false;
        var items = inventorySystem.DeferDisplay(item, 1);
        _ = Run(() => AnimatePickUp(item, place, inventorySystem.Inventory.Count(item), items, 1));
        return true;
    }

    /// <summary>
    /// Adds an item to the inventory and shows it popping up on a cell and flying to its counter or slot. The ledger records
    /// <paramref name="giver"/> as its source. With <paramref name="target"/>, the item moves to that cell first.
    /// </summary>
    public Task SpawnAndPickUp(Item item, Cell cell, GameObject giver, Cell? target = null) =>
        AddInventoryItem(item, sourceId: ItemLedger.SourceIdOf(giver)) ? AnimatePickUp(item, cell, target) : Task.CompletedTask;

    /// <summary>Plays the same animation for an item that is already in the inventory.</summary>
    public Task AnimatePickUp(Item item, Cell cell, Cell? target = null) => SpawnAndPickUp(
        item, cell.Centre + BodyFactory.Feet, 1, inventorySystem.DeferDisplay(item, 1), distance: (target ?? cell).Centre - cell.Centre);

    /// <summary>
    /// Shows items leaving a position one after the other and flying to their counter or slot. The inventory must contain them already.
    /// </summary>
    /// <param name="place">World position of their feet.</param>
    /// <param name="owned">Hides the items from the counters until they arrive. Disposed at the end.</param>
    /// <param name="size">Initial scale; 0 lets them pop up first.</param>
    /// <param name="distance">Distance by which they move while they pop up.</param>
    public async Task SpawnAndPickUp(Item item, Vector2 place, int amount, InFlightItems owned, float size = 0, Vector2 distance = default)
    {
        using var items = owned;
        var first = inventorySystem.Inventory.Count(item) - amount + 1;
        var flights = new List<Task>();
        for (var i = 0; i < amount; i++)
        {
            if (i > 0) await Seconds(Gap);
            var number = first + i;
            flights.Add(Fly(() => AnimatePickUp(item, place, number, items, size, distance)));
        }
        await All(flights);
    }

    /// <summary>Shows payment items flying from their counter or the bag button to a point of the world.</summary>
    /// <param name="to">World position where they land.</param>
    /// <param name="seconds">Flight time of each item.</param>
    /// <param name="landed">Called when an item lands, with its number, starting at 1.</param>
    /// <param name="paid">
    /// Items that have left the inventory already. If null, this call removes them; crowns are only shown and never removed.
    /// </param>
    public async Task SpawnAndPay(Item item, Vector2 to, int amount, double seconds, Action<int>? landed = null, InFlightItems? paid = null)
    {
        using var items = paid ?? Take(item, amount);
        var flights = new List<Task>();
        var lastSoundTime = double.NegativeInfinity;
        for (var i = 1; i <= amount; i++)
        {
            if (i > 1) await Seconds(Math.Min(PaymentGap, 1.0 / amount));
            if (Game.Clock.RealTime - lastSoundTime > SoundGap)
            {
                lastSoundTime = Game.Clock.RealTime;
                audio.PlayAtCamera(AudioGoToPayment);
            }
            var number = i;
            flights.Add(Fly(() => Pay(item, to, seconds, items, () => landed?.Invoke(number))));
        }
        await All(flights);
        if (item.ItemType.IsCoin) audio.PlayAtCamera(AudioCashRegister);
    }

    /// <summary>Returns false and logs an error if the inventory refuses the item.</summary>
    /// <param name="item">The item to add.</param>
    /// <param name="amount">Number of items.</param>
    /// <param name="sourceId">Source ID for the <see cref="ItemLedger"/>; empty if it should not be recorded.</param>
    public bool AddInventoryItem(Item item, int amount = 1, string sourceId = "") =>
        Change(item, sourceId, () => inventorySystem.Inventory.AddItem(item, amount));

    /// <summary>Returns false and logs an error if the player does not have enough of the item.</summary>
    public bool RemoveInventoryItem(Item item, int amount = 1, string sourceId = "") =>
        Change(item, sourceId, () => inventorySystem.Inventory.RemoveItem(item, amount));

    /// <summary>Removes an item that was collected in an undone move. Returns false if the player has spent it in the same move.</summary>
    public bool TakeBack(Item item, string sourceId) =>
        inventorySystem.Inventory.Count(item) > 0 && RemoveInventoryItem(item, sourceId: sourceId);

    protected override void OnCreated() => GameObject.Add(canvas.GameObject);

    /// <summary>Runs a flight on this object, which ignores the pause. Otherwise, the item would hang above an open screen.</summary>
    private Task Fly(Func<Task> flight) => Run(flight).Completed();

    private InFlightItems Take(Item item, int amount)
    {
        var held = inventorySystem.Inventory.Count(item);
        if (held < amount) throw new InvalidOperationException($"Cannot pay {amount} × {item.Name}: the inventory has only {held}.");
        if (item.ItemType.IsCrown) return inventorySystem.DeferDisplay(item, 0);
        inventorySystem.Inventory.RemoveItem(item, amount);
        return inventorySystem.DeferDisplay(item, -amount);
    }

    private async Task AnimatePickUp(Item item, Vector2 place, int number, InFlightItems items, float size, Vector2 distance = default)
    {
        flyingCount++;
        var itemFlight = Begin(item, place, number, items.TakeOne);
        try
        {
            itemFlight.Grow(size);
            if (size == 0) await itemFlight.Move(itemFlight.Place + distance, 1, distance == default ? 0.5 : 1, Ease.SineOut);
            var animator = GameObject.AllBelow<BoardPieceItemAnimator>().FirstOrDefault(animator => animator.ItemType == item.ItemType);
            if (animator is not null) await animator.PickUp(itemFlight);
            else await Frame();
        }
        finally
        {
            flyingCount--;
            itemFlight.End();
        }
    }

    private async Task Pay(Item item, Vector2 to, double seconds, InFlightItems items, Action landed)
    {
        var source = CounterOf(item)?.LastPlace ?? InventoryButton;
        var itemFlight = Begin(item, to, 1, landed);
        items.TakeOne();
        try
        {
            if (source is not null) await itemFlight.FlyFrom(source, to, seconds);
            itemFlight.Arrive();
            await itemFlight.Move(to, 0, 0.15 * seconds, Ease.QuadIn);
        }
        finally
        {
            itemFlight.End();
        }
    }

    private ItemFlight Begin(Item item, Vector2 feet, int number, Action arrived)
    {
        if (item is ChessPiece piece)
        {
            var figure = new Group(item.Name) { ChessPieceView.MakePiece(piece.RendererTemplate) }.Sized(0, 0).At(Anchor.Middle);
            return new ItemFlight(item, number, figure, canvas, feet, arrived);
        }
        var image = new Image(item.Body is { } body ? Game.Content.Get<Picture>(body) : null, item.Name).At(Anchor.Middle);
        var box = image.Picture?.Box ?? default;
        image.Sized(box.Width * item.Size, box.Height * item.Size);
        var middle = new Vector2(box.MidX - item.Foot.X, item.Foot.Y - box.MidY) * item.Size / Units.PixelsPerUnit;
        return new ItemFlight(item, number, image, canvas, feet + middle, arrived);
    }

    private InventoryItemCounterView? CounterOf(Item item) =>
        item.ItemType.IsCoin ? CoinCounter : item.ItemType.IsCrown ? CrownCounter : null;

    private bool Change(Item item, string sourceId, Action change)
    {
        try
        {
            var before = inventorySystem.Inventory.Count(item);
            change();
            inventorySystem.ItemLedger.Record(sourceId, item.Name, inventorySystem.Inventory.Count(item) - before);
            return true;
        }
        catch (Exception exception)
        {
            Game.Log.Error($"The inventory refused a change of {item.Name}: {exception.Message}");
            return false;
        }
    }
}
