namespace Pawnhollow;

/// <summary>
/// Items whose fly animation is not finished. The inventory has changed already, the counters follow with each <see cref="TakeOne"/>.
/// <see cref="Dispose"/> brings them in line, even if the animation was cancelled.
/// </summary>
public sealed class InFlightItems : IDisposable
{
    private readonly Action<int> adjustOffset;
    private int left;

    /// <param name="amount">Number of incoming items; negative for outgoing ones.</param>
    /// <param name="adjustOffset">Called with each change of the difference between the inventory and the counters.</param>
    internal InFlightItems(int amount, Action<int> adjustOffset)
    {
        (left, this.adjustOffset) = (amount, adjustOffset);
        adjustOffset(amount);
    }

    /// <summary>Marks one item as arrived or, for outgoing items, as taken off.</summary>
    public void TakeOne()
    {
        if (left == 0) return;
        var one = Math.Sign(left);
        left -= one;
        adjustOffset(-one);
    }

    public void Dispose()
    {
        adjustOffset(-left);
        left = 0;
    }
}
