using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A price without a number: every coin has its place, and what the child has lies in it already. What is missing is a hole.
/// </summary>
public sealed class PriceView : Element
{
    private const int InRow = 5;

    private readonly Grid places;
    private readonly List<Element> gaps = [];
    private readonly float size;
    private int seen = -1;

    [Inject] private readonly InventorySystem inventorySystem = null!;

    public PriceView(IReadOnlyList<TradeRequirement> payments, float size = 28) : base("Price")
    {
        (Payments, this.size) = (payments, size);
        Add(places = new Grid(InRow, size / 7).Fill());
    }

    public IReadOnlyList<TradeRequirement> Payments { get; set; }

    /// <summary>Whether something is missing still.</summary>
    public bool IsTooHigh => gaps.Count > 0;

    /// <summary>The holes shake: so much is missing.</summary>
    public void Shake(float amplitude, double seconds)
    {
        Refresh();
        foreach (var gap in gaps.DefaultIfEmpty(places)) _ = Motions.Shake(gap, amplitude, seconds);
    }

    /// <summary>Shows what the child has of it now.</summary>
    public void Refresh()
    {
        seen = Seen();
        gaps.Clear();
        foreach (var old in places.Thing.Children.ToArray()) old.DestroyNow();
        foreach (var payment in Payments)
        {
            var held = inventorySystem.GetSeenAmount(payment.Item);
            for (var i = 0; i < payment.Amount; i++)
            {
                var place = i < held ? new Image(payment.Item.Body!) { KeepsShape = true } : new Image("place-gap");
                places.Add(place.Sized(size, size));
                if (i >= held) gaps.Add(place);
            }
        }
        Refit();
    }

    protected override Vector2 Measure(float? width)
    {
        var count = Payments.Sum(payment => payment.Amount);
        var (columns, rows) = (Math.Min(count, InRow), (count + InRow - 1) / InRow);
        return new Vector2(columns, rows) * (size + size / 7) - new Vector2(size / 7);
    }

    protected override void Started() => Refresh();

    /// <summary>Coins that come or go meanwhile also come and go here.</summary>
    protected override void Step()
    {
        if (seen != Seen()) Refresh();
    }

    private int Seen() => Payments.Sum(payment => Math.Min(inventorySystem.GetSeenAmount(payment.Item), payment.Amount));
}
