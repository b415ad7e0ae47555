using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Shows a price as pictures instead of a number. Items that the player owns are filled in; missing coins are holes, other missing items
/// are shadows.
/// </summary>
public sealed class PriceView : Element
{
    private const int InRow = 5;

    private static readonly SKColor Missing = new(0x8a, 0x5a, 0x50, 0x70);

    private readonly Grid places;
    private readonly List<Element> gaps = [];
    private readonly float coinSize;
    private int displayedAmount = -1;

    [Inject] private readonly InventorySystem inventorySystem = null!;

    public PriceView(IReadOnlyList<TradeRequirement> payments, float size = 28) : base("Price")
    {
        (Payments, coinSize) = (payments, size);
        Add(places = new Grid(InRow, size / 7).Fill());
    }

    public IReadOnlyList<TradeRequirement> Payments { get; }

    /// <summary>Size of each picture. A single item other than a coin is larger.</summary>
    private float PlaceSize => Payments is [{ Amount: 1, Item.ItemType.IsCoin: false }] ? 1.6f * coinSize : coinSize;

    /// <summary>Whether the player is missing part of the price.</summary>
    public bool IsMissingItems => gaps.Count > 0;

    /// <summary>Shakes the missing items, or the whole price if nothing is missing.</summary>
    public void Shake(float amplitude, double seconds)
    {
        Refresh();
        foreach (var gap in gaps.DefaultIfEmpty(places)) _ = ElementAnimations.Shake(gap, amplitude, seconds);
    }

    /// <summary>Shows which items the player owns now.</summary>
    public void Refresh()
    {
        displayedAmount = GetDisplayedAmount();
        gaps.Clear();
        places.GameObject.ClearChildren();
        foreach (var payment in Payments)
        {
            var held = inventorySystem.GetDisplayedAmount(payment.Item);
            for (var i = 0; i < payment.Amount; i++)
            {
                var isThere = i < held;
                var place = !isThere && payment.Item.ItemType.IsCoin
                    ? new Image("place-gap")
                    : new Image(payment.Item.Body!) { KeepsShape = true, Tint = isThere ? SKColors.White : Missing };
                places.Add(place.Sized(PlaceSize, PlaceSize));
                if (!isThere) gaps.Add(place);
            }
        }
        InvalidateLayout();
    }

    protected override Vector2 Measure(float? width)
    {
        var count = Payments.Sum(payment => payment.Amount);
        var (columns, rows) = (Math.Min(count, InRow), (count + InRow - 1) / InRow);
        return new Vector2(columns, rows) * (PlaceSize + PlaceSize / 7) - new Vector2(PlaceSize / 7);
    }

    protected override void OnStarted() => Refresh();

    /// <summary>Follows the displayed amounts while items are flying.</summary>
    protected override void Update()
    {
        if (displayedAmount != GetDisplayedAmount()) Refresh();
    }

    private int GetDisplayedAmount() => Payments.Sum(payment => Math.Min(inventorySystem.GetDisplayedAmount(payment.Item), payment.Amount));
}
