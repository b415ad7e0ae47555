namespace Pawnhollow.Framework;

/// <summary>
/// Ignores taps on an element for a moment. Add it when the contents have moved, because a finger may already be on its way to the old place.
/// </summary>
/// <param name="lastsUntilPause">
/// Whether each further tap prolongs the delay. For contents that do something else than what a child was tapping again and again.
/// </param>
public sealed class TouchDelay(bool lastsUntilPause = false) : Component
{
    private const double Duration = 0.6;

    /// <summary>Seconds without a tap that end a prolonged delay.</summary>
    private const double Pause = 0.75;

    private const double MaxDuration = 3;

    [Self] private readonly Element element = null!;

    protected override void OnStarted() => _ = Run(async () =>
    {
        element.Touchable = false;
        var end = Game.Clock.RealTime + Duration;
        await Until(() =>
        {
            if (lastsUntilPause && Game.Input.TouchesBegan > 0) end = Game.Clock.RealTime + Pause;
            return Game.Clock.RealTime >= end;
        }, MaxDuration);
        element.Touchable = true;
    });
}
