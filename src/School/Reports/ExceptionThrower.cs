namespace Pawnhollow.School;

/// <summary>
/// Lets a tester see whether errors reach those who make the game: many quick touches of what it lies on write two of them into the log.
/// </summary>
public sealed class ExceptionThrower : Component
{
    [Self] private readonly TouchArea touches = null!;

    private int successiveTap;
    private double touched = double.NegativeInfinity;

    public int TapCountThreshold { get; init; } = 10;

    /// <summary>Between two touches, in seconds.</summary>
    public double TapTimeThreshold { get; init; } = 0.2;

    protected override void OnCreated() => touches.Clicked += _ => Count();

    private void Count()
    {
        var now = Game.Clock.RealTime;
        successiveTap = now - touched < TapTimeThreshold ? successiveTap + 1 : 1;
        touched = now;
        if (successiveTap < TapCountThreshold) return;
        successiveTap = 0;
        _ = Run(ThrowExceptions);
    }

    /// <summary>The second one comes out of a routine, as most do.</summary>
    private async Task ThrowExceptions()
    {
        Game.Log.Error(new InvalidOperationException("Test throw Exception"), "Nothing, somebody tries whether this arrives");
        await Frame();
        throw new InvalidOperationException($"Test throw Exception in {nameof(ThrowExceptions)}");
    }
}
