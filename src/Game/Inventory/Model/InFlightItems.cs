namespace Pawnhollow;

/// <summary>
/// Items that still fly to their place on the screen, or have yet to leave it, though the inventory has changed already. However
/// their way ends: once this is disposed, the child sees what it has.
/// </summary>
public sealed class InFlightItems : IDisposable
{
    private readonly Action<int> expect;
    private int left;

    /// <param name="amount">How many come; below 0, how many go.</param>
    /// <param name="expect">Takes by how many more or fewer what is seen differs from what the child has.</param>
    internal InFlightItems(int amount, Action<int> expect)
    {
        (left, this.expect) = (amount, expect);
        expect(amount);
    }

    /// <summary>One of them has arrived, or left.</summary>
    public void TakeOne()
    {
        if (left == 0) return;
        var one = Math.Sign(left);
        left -= one;
        expect(-one);
    }

    public void Dispose()
    {
        expect(-left);
        left = 0;
    }
}
