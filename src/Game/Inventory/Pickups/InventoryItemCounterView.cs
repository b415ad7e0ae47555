using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// HUD counter that shows the amount of an item as pictures instead of a number. Ten of them can be shown as one roll. Follows the
/// inventory.
/// </summary>
public sealed class InventoryItemCounterView : Element
{
    private const int ItemsPerRoll = 10;

    private const float RollWidth = 24;

    /// <summary>Maximum width of all rolls together. More rolls are placed closer together.</summary>
    private const float MaxRollsWidth = 130;

    // Items that fade in for a moment in an empty counter: maximum opacity, seconds for each, and seconds before the next.
    private const float MissingOpacity = 0.6f;
    private const double MissingTime = 0.6;
    private const double MissingDelay = 0.05;

    private readonly float width;
    private readonly List<Group> places = [];
    private readonly Row rolls;
    private readonly Grid grid;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly AudioSystem audio = null!;

    /// <param name="item">The counted item.</param>
    /// <param name="tray">Name of the background picture.</param>
    /// <param name="width">Width without rolls.</param>
    /// <param name="columns">Number of places per row.</param>
    public InventoryItemCounterView(Item item, string tray, float width, int columns) : base(item.Name + " counter")
    {
        Item = item;
        this.width = width;
        this.Sized(width, 78);
        rolls = new Row(0);
        grid = new Grid(columns, 8) { LineGap = 3 };
        // No touch margin, unlike other small controls: a cell of the board may be right below.
        var touches = new TouchArea { Margin = 0 };
        touches.Clicked += touch => _ = Run(Amount > 0 ? Count : ShowMissing);
        GameObject.Add(touches);
        this.Holding(new Image(tray).Fill(), new Row(6) { rolls, grid }.At(Anchor.Right, 16, 2));
    }

    public Item Item { get; }

    /// <summary>The displayed amount.</summary>
    public int Amount { get; private set; } = -1;

    /// <summary>
    /// Names of the pictures of one item, of an empty place, and of ten items. <see cref="Roll"/> is null if items are always shown one by
    /// one.
    /// </summary>
    public required string Full { get; init; }

    public required string Empty { get; init; }

    public string? Roll { get; init; }

    public required SKSize PlaceSize { get; init; }

    /// <summary>Played for each item when the player taps the counter.</summary>
    public AudioEvent? Counted { get; init; }

    /// <summary>Whether the counter follows the inventory. Otherwise, it shows what <see cref="UpdateCounter"/> was given last.</summary>
    public bool RefreshOnUpdate { get; init; } = true;

    /// <summary>Minimum number of places.</summary>
    public int Places { get; init; } = 5;

    /// <summary>Whether rolls make the counter wider than usual.</summary>
    public bool IsLong => Width > width;

    /// <summary>The place of the last item, from which payments start.</summary>
    public Element LastPlace => PlaceOf(Math.Max(Amount, 1));

    /// <summary>The place of the item with this number, starting at 1. Creates it if needed.</summary>
    public Element PlaceOf(int number)
    {
        var place = Roll is null ? number - 1 : (number - 1) % ItemsPerRoll;
        MakePlaces(place + 1);
        return places[place];
    }

    /// <summary>Shows the current amount without animation.</summary>
    public void Refresh() => UpdateCounter(inventorySystem.GetDisplayedAmount(Item), false);

    /// <summary>Shows another amount. If it has grown, the last item can hop.</summary>
    public void UpdateCounter(int amount, bool animated)
    {
        var isMore = amount > Amount;
        Amount = amount;
        var tens = Roll is null ? 0 : amount / ItemsPerRoll;
        while (rolls.GameObject.Children.Count > tens) rolls.GameObject.Children[^1].DestroyNow();
        while (rolls.GameObject.Children.Count < tens) rolls.Add(new Image(Roll!).Sized(RollWidth, 42));
        rolls.Gap = tens > 1 ? Math.Min(2, (MaxRollsWidth - RollWidth) / (tens - 1) - RollWidth) : 0;
        Width = width + (tens > 0 ? tens * RollWidth + (tens - 1) * rolls.Gap + 6 : 0);
        var single = amount - tens * ItemsPerRoll;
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
        if (RefreshOnUpdate && amount != Amount) UpdateCounter(amount, true);
    }

    /// <summary>Lets all rolls and items hop one after the other, so that the player can count them.</summary>
    private async Task Count()
    {
        foreach (var element in rolls.Elements.Concat(places.Take(Roll is null ? Amount : Amount % ItemsPerRoll)).ToArray())
        {
            // The player may have spent the item meanwhile.
            if (!element.IsAlive) continue;
            audio.PlayAtCamera(Counted);
            _ = element.Hop();
            await RealSeconds(0.15);
        }
    }

    /// <summary>Fades in the missing items for a moment, one after the other, to show what belongs in the empty counter.</summary>
    private async Task ShowMissing()
    {
        Game.Sounds.Play("effects/locked");
        foreach (var place in places.ToArray())
        {
            _ = place.Run(() => ShowMissing(place));
            await RealSeconds(MissingDelay);
        }
    }

    private async Task ShowMissing(Group place)
    {
        var missing = new Image(Full, "Missing") { Opacity = 0 }.Fill();
        place.Add(missing);
        try
        {
            await RealTween(MissingTime, Ease.Linear, t => missing.Opacity = MissingOpacity * MathF.Sin(t * MathF.PI));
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
