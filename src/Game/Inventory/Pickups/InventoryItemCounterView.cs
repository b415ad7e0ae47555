using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Shows how many of an item the child has, without a number: each lies in a place of its own, and where there are many, ten of
/// them are one roll. It follows the inventory by itself.
/// </summary>
public sealed class InventoryItemCounterView : Element
{
    private const int InRoll = 10;

    private const float RollWidth = 24;

    /// <summary>Rolls lie closer together rather than making the tray longer by more than this.</summary>
    private const float LongestRolls = 130;

    /// <summary>How much one sees of what is missing, for how long, and how many seconds later the next one.</summary>
    private const float Shine = 0.6f;
    private const double PromiseTime = 0.6;
    private const double BetweenPromises = 0.05;

    private readonly float width;
    private readonly List<Group> places = [];
    private readonly Row rolls;
    private readonly Grid grid;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    /// <param name="item">What is counted.</param>
    /// <param name="tray">The picture in which everything lies.</param>
    /// <param name="width">How long the tray is without any rolls.</param>
    /// <param name="columns">How many places lie side by side.</param>
    public InventoryItemCounterView(Item item, string tray, float width, int columns) : base(item.Name + " counter")
    {
        Item = item;
        this.width = width;
        this.Sized(width, 78);
        rolls = new Row(0);
        grid = new Grid(columns, 8) { LineGap = 3 };
        // It takes no touches beside it, as small controls do: a square of the board may lie right below.
        var touches = new TouchArea { Margin = 0 };
        touches.Clicked += touch => _ = Run(Amount > 0 ? Count : Promise);
        GameObject.Add(touches);
        this.Holding(new Image(tray).Fill(), new Row(6) { rolls, grid }.At(Anchor.Right, 16, 2));
    }

    public Item Item { get; }

    /// <summary>How many it shows.</summary>
    public int Amount { get; private set; } = -1;

    /// <summary>The pictures of one, of a place without one, and of ten, if ten make a roll.</summary>
    public required string Full { get; init; }

    public required string Empty { get; init; }

    public string? Roll { get; init; }

    public required SKSize PlaceSize { get; init; }

    /// <summary>Heard with each of them when the child touches the tray, to count them.</summary>
    public AudioEvent? Counted { get; init; }

    /// <summary>How many places there are when nothing lies in them.</summary>
    public int Places { get; init; } = 5;

    /// <summary>Whether rolls make the tray longer than it usually is.</summary>
    public bool IsLong => Width > width;

    /// <summary>Where the last one lies, which leaves first.</summary>
    public Element LastPlace => PlaceOf(Math.Max(Amount, 1));

    /// <summary>Where the first, the second or another one lies, or will lie.</summary>
    public Element PlaceOf(int number)
    {
        var place = Roll is null ? number - 1 : (number - 1) % InRoll;
        MakePlaces(place + 1);
        return places[place];
    }

    /// <summary>Shows at once what the child has.</summary>
    public void Refresh() => UpdateCounter(inventorySystem.GetDisplayedAmount(Item), false);

    /// <summary>Shows another amount. What is new hops.</summary>
    public void UpdateCounter(int amount, bool animated)
    {
        var isMore = amount > Amount;
        Amount = amount;
        var tens = Roll is null ? 0 : amount / InRoll;
        while (rolls.GameObject.Children.Count > tens) rolls.GameObject.Children[^1].DestroyNow();
        while (rolls.GameObject.Children.Count < tens) rolls.Add(new Image(Roll!).Sized(RollWidth, 42));
        rolls.Gap = tens > 1 ? Math.Min(2, (LongestRolls - RollWidth) / (tens - 1) - RollWidth) : 0;
        Width = width + (tens > 0 ? tens * RollWidth + (tens - 1) * rolls.Gap + 6 : 0);
        var single = amount - tens * InRoll;
        MakePlaces(Math.Max(single, Places));
        for (var i = 0; i < places.Count; i++) places[i].GameObject.Child("Full")!.Active = i < single;
        if (!animated || !isMore || !IsActive) return;
        if (single > 0) _ = places[single - 1].Hop();
        else if (tens > 0) _ = ((Element)rolls.Elements.Last()).Hop();
    }

    protected override void OnStarted() => Refresh();

    protected override void Update()
    {
        var amount = inventorySystem.GetDisplayedAmount(Item);
        if (amount != Amount) UpdateCounter(amount, true);
    }

    /// <summary>Everything in it hops, one after the other.</summary>
    private async Task Count()
    {
        foreach (var thing in rolls.Elements.Concat(places.Take(Roll is null ? Amount : Amount % InRoll)).ToArray())
        {
            // It may have been spent meanwhile.
            if (!thing.IsAlive) continue;
            audio?.PlayAtCamera(Counted);
            _ = thing.Hop();
            await RealSeconds(0.15);
        }
    }

    /// <summary>As long as there is nothing, one sees for a moment what belongs there, in one place after the other.</summary>
    private async Task Promise()
    {
        Game.Sounds.Play("effects/locked");
        foreach (var place in places.ToArray())
        {
            _ = place.Run(() => Promise(place));
            await RealSeconds(BetweenPromises);
        }
    }

    private async Task Promise(Group place)
    {
        var missing = new Image(Full, "Missing") { Opacity = 0 }.Fill();
        place.Add(missing);
        try
        {
            await RealTween(PromiseTime, Ease.Linear, t => missing.Opacity = Shine * MathF.Sin(t * MathF.PI));
        }
        finally
        {
            missing.GameObject.Destroy();
        }
    }

    private void MakePlaces(int count)
    {
        while (places.Count < count)
        {
            var place = new Group("Place") { new Image(Empty).Fill(), new Image(Full, "Full").Fill() };
            place.Sized(PlaceSize.Width, PlaceSize.Height);
            place.GameObject.Child("Full")!.Active = false;
            places.Add(place);
            grid.Add(place);
        }
    }
}
