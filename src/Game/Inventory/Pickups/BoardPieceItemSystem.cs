using System.Numerics;

namespace Pawnhollow;

/// <summary>Puts items on boards, gives the child what is found, takes what is paid, and lets everything fly where it belongs.</summary>
public class BoardPieceItemSystem : Component, IRewardService
{
    /// <summary>Between two things that come out of the same place.</summary>
    private const double Gap = 0.2;

    /// <summary>Between two things that the child pays.</summary>
    private const double PaymentGap = 0.12;

    /// <summary>A fast payment would otherwise rattle.</summary>
    private const double SoundGap = 0.05;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    private readonly List<BoardPieceItem> pieceItems = [];
    private readonly Canvas sky = new("Flights", 10);
    private int flying;

    /// <summary>Where things other than coins and crowns come from when the child pays with them.</summary>
    public Element? InventoryButton { get; init; }

    public InventoryItemCounterView? CoinCounter { get; init; }

    public InventoryItemCounterView? CrownCounter { get; init; }

    /// <summary>One item leaves to pay something.</summary>
    public AudioEvent? AudioGoToPayment { get; init; }

    /// <summary>Coins have been paid.</summary>
    public AudioEvent? AudioCashRegister { get; init; }

    /// <summary>The items that lie about just now.</summary>
    public IReadOnlyList<BoardPieceItem> PieceItems => pieceItems;

    /// <summary>Whether something is on its way to the child.</summary>
    public virtual bool IsPickingItem => flying > 0;

    public void Enable(BoardPieceItem pieceItem) => pieceItems.Add(pieceItem);

    public void Disable(BoardPieceItem pieceItem) => pieceItems.Remove(pieceItem);

    bool IRewardService.Give(string item, GameObject giver) =>
        Game.Content.Find<Item>(item) is { } found && AddInventoryItem(found, 1, ItemLedger.SourceIdOf(giver));

    ICollectible? IRewardService.Lay(string item, Board board, Cell cell, GameObject giver)
    {
        if (Game.Content.Find<Item>(item) is not { } found) return null;
        var spawned = Spawn(found, board, cell);
        spawned.Giver = giver;
        if (spawned.BoardPiece is { } piece) board.AddPiece(piece);
        return spawned;
    }

    /// <summary>Lays an item on a cell. The board does not know of it yet.</summary>
    public BoardPieceItem Spawn(Item item, Board board, Cell cell)
    {
        var template = item.ItemTemplate ?? throw new ArgumentException($"no template found in item {item.Name}");
        var gameObject = template();
        gameObject.Position = cell.Centre;
        board.GameObject.Add(gameObject);
        var spawned = gameObject.Get<BoardPieceItem>();
        spawned.Item = item;
        if (spawned.BoardPiece is { } piece) piece.Cell = cell;
        return spawned;
    }

    /// <summary>Gives the child what lies there, and lets it fly. False when the child can't carry it; then it stays.</summary>
    public bool PickUp(BoardPieceItem pieceItem)
    {
        if (pieceItem.Item is not { } item || !AddInventoryItem(item, 1, pieceItem.Place)) return false;
        var place = pieceItem.GameObject.WorldPosition + BodyFactory.Feet;
        pieceItem.GameObject.Active = false;
        var items = inventorySystem.DeferDisplay(item, 1);
        _ = Run(() => Bring(item, place, inventorySystem.Inventory.Count(item), items, 1));
        return true;
    }

    /// <summary>An item pops up on a cell and comes to the child.</summary>
    /// <param name="item">What it is.</param>
    /// <param name="cell">Where it is.</param>
    /// <param name="giver">Whose record tells that it was given.</param>
    public Task SpawnAndPickUp(Item item, Cell cell, GameObject giver) =>
        AddInventoryItem(item, 1, ItemLedger.SourceIdOf(giver)) ? Bring(item, cell) : Task.CompletedTask;

    /// <summary>The same for an item that is the child's already.</summary>
    public Task Bring(Item item, Cell cell) => SpawnAndPickUp(item, cell.Centre + BodyFactory.Feet, 1, inventorySystem.DeferDisplay(item, 1));

    /// <summary>Items come out of a place, one after the other, and fly to the child.</summary>
    /// <param name="item">What it is.</param>
    /// <param name="place">Where their feet are.</param>
    /// <param name="amount">How many there are.</param>
    /// <param name="owned">They are the child's already.</param>
    /// <param name="size">How large they lie there already; 0 for those that have yet to pop up.</param>
    public async Task SpawnAndPickUp(Item item, Vector2 place, int amount, InFlightItems owned, float size = 0)
    {
        using var items = owned;
        var first = inventorySystem.Inventory.Count(item) - amount + 1;
        var flights = new List<Task>();
        for (var i = 0; i < amount; i++)
        {
            if (i > 0) await Seconds(Gap);
            flights.Add(Bring(item, place, first + i, items, size));
        }
        await All(flights);
    }

    /// <summary>Items leave their place on the screen and land at a point of the world.</summary>
    /// <param name="item">What it is.</param>
    /// <param name="to">Where they land.</param>
    /// <param name="amount">How many there are.</param>
    /// <param name="seconds">How long each of them flies.</param>
    /// <param name="landed">Hears of each that lands, with its number from 1 on.</param>
    /// <param name="paid">Those that the child has paid already; without them it pays now, though crowns are only shown.</param>
    public async Task SpawnAndPay(Item item, Vector2 to, int amount, double seconds, Action<int>? landed = null, InFlightItems? paid = null)
    {
        using var items = paid ?? Take(item, amount);
        var flights = new List<Task>();
        var heard = double.NegativeInfinity;
        for (var i = 1; i <= amount; i++)
        {
            if (i > 1) await Seconds(Math.Min(PaymentGap, 1.0 / amount));
            if (Game.Clock.RealTime - heard > SoundGap)
            {
                heard = Game.Clock.RealTime;
                audio?.PlayAtCamera(AudioGoToPayment);
            }
            var number = i;
            flights.Add(Pay(item, to, seconds, items, () => landed?.Invoke(number)));
        }
        await All(flights);
        if (item.ItemType.IsCoin) audio?.PlayAtCamera(AudioCashRegister);
    }

    /// <summary>False, and a line in the log, when the child can't have it.</summary>
    /// <param name="item">What it is.</param>
    /// <param name="amount">How many there are.</param>
    /// <param name="place">Where it comes from, as the <see cref="ItemLedger"/> call it.</param>
    public bool AddInventoryItem(Item item, int amount, string place = "") =>
        Change(item, place, () => inventorySystem.Inventory.AddItem(item, amount));

    /// <summary>False, and a line in the log, when the child does not have it.</summary>
    public bool RemoveInventoryItem(Item item, int amount, string place = "") =>
        Change(item, place, () => inventorySystem.Inventory.RemoveItem(item, amount));

    /// <summary>Takes one back that was given for a move that doesn't count. False when the child has spent it in the same move.</summary>
    public bool TakeBack(Item item, string place) => inventorySystem.Inventory.Count(item) > 0 && RemoveInventoryItem(item, 1, place);

    protected override void OnCreated() => GameObject.Add(sky.GameObject);

    private InFlightItems Take(Item item, int amount)
    {
        var held = inventorySystem.Inventory.Count(item);
        if (held < amount) throw new InvalidOperationException($"Impossible to pay {amount} {item.Name} items. You only have {held}");
        if (item.ItemType.IsCrown) return inventorySystem.DeferDisplay(item, 0);
        inventorySystem.Inventory.RemoveItem(item, amount);
        return inventorySystem.DeferDisplay(item, -amount);
    }

    /// <summary>Lets one item fly to its place.</summary>
    private async Task Bring(Item item, Vector2 place, int number, InFlightItems items, float size)
    {
        flying++;
        var itemFlight = Begin(item, place, number, items.TakeOne);
        try
        {
            itemFlight.Grow(size);
            if (size == 0) await itemFlight.Move(itemFlight.Place, 1, 0.5, Ease.SineOut);
            var animator = GameObject.AllBelow<BoardPieceItemAnimator>().FirstOrDefault(animator => animator.ItemType == item.ItemType);
            if (animator is not null) await animator.PickUp(itemFlight);
            else await Frame();
        }
        finally
        {
            flying--;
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
            if (source is not null) await itemFlight.FlyFrom(source, to, seconds, Ease.QuadInOut);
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
            return new ItemFlight(item, number, figure, sky, feet, arrived);
        }
        var image = new Image(item.Body is { } body ? Game.Content.Get<Picture>(body) : null, item.Name).At(Anchor.Middle);
        var box = image.Picture?.Box ?? default;
        image.Sized(box.Width * item.Size, box.Height * item.Size);
        var middle = new Vector2(box.MidX - item.Foot.X, item.Foot.Y - box.MidY) * item.Size / Units.PixelsPerUnit;
        return new ItemFlight(item, number, image, sky, feet + middle, arrived);
    }

    private InventoryItemCounterView? CounterOf(Item item) =>
        item.ItemType.IsCoin ? CoinCounter : item.ItemType.IsCrown ? CrownCounter : null;

    private bool Change(Item item, string place, Action change)
    {
        try
        {
            var before = inventorySystem.Inventory.Count(item);
            change();
            inventorySystem.ItemLedger.Record(place, item.Name, inventorySystem.Inventory.Count(item) - before);
            return true;
        }
        catch (Exception exception)
        {
            Game.Log.Error($"Inventory Exception by {item.Name}: {exception.Message}");
            return false;
        }
    }
}
