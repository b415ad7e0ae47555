namespace Pawnhollow.School;

/// <summary>Lets testers check that errors are reported to the developers: many quick taps on its object log two test errors.</summary>
public sealed class ExceptionThrower : Component
{
    [Self] private readonly TouchArea touches = null!;

    private int tapCount;
    private double lastTap = double.NegativeInfinity;

    public int TapCountThreshold { get; init; } = 10;

    /// <summary>Maximum time between two taps, in seconds.</summary>
    public double TapTimeThreshold { get; init; } = 0.2;

    protected override void OnCreated() => touches.Clicked += _ => Count();

    private void Count()
    {
        var now = Game.Clock.RealTime;
        tapCount = now - lastTap < TapTimeThreshold ? tapCount + 1 : 1;
        lastTap = now;
        if (tapCount < TapCountThreshold) return;
        tapCount = 0;
        _ = Run(ThrowExceptions);
    }

    /// <summary>Logs one error directly. The other one is thrown in a routine, like most real errors.</summary>
    private async Task ThrowExceptions()
    {
        Game.Log.Error(new InvalidOperationException("Test error, logged directly."), "A tester checks the error reports");
        await Frame();
        throw new InvalidOperationException("Test error, thrown in a routine.");
    }
}
