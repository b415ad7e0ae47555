namespace Pawnhollow;

/// <summary>
/// Connects the toggle for path markers with the <see cref="BeaconSystem"/>. While it is off, it shakes from time to time as a reminder,
/// except during battles and tutorials.
/// </summary>
public sealed class BeaconSystemToggler : Component
{
    private const double BetweenShakes = 20;

    [Inject] private readonly BeaconSystem beaconSystem = null!;
    [Inject] private readonly HintFinder finder = null!;
    [Inject] private readonly TutorialManager tutorials = null!;
    [Self] private readonly Toggle toggle = null!;

    protected override void OnCreated()
    {
        toggle.Changed += isOn => beaconSystem.Silent = !isOn;
        beaconSystem.SilentChanged += Show;
    }

    protected override void OnEnabled()
    {
        Show(beaconSystem.Silent);
        _ = Run(async () =>
        {
            while (true)
            {
                await Seconds(BetweenShakes);
                await Until(() => finder.IsExploring && !tutorials.IsExplaining);
                if (!toggle.Value) _ = toggle.Shake();
            }
        });
    }

    protected override void OnDestroyed()
    {
        if (beaconSystem.IfAlive() is { } system) system.SilentChanged -= Show;
    }

    private void Show(bool isSilent) => toggle.Value = !isSilent;
}
