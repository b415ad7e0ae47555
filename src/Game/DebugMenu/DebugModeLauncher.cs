namespace Pawnhollow;

/// <summary>Hides the knob of the testers' drawer, at the left edge of every scene, while anything lies over the game.</summary>
public sealed class DebugModeLauncher : Component
{
    [Self] private readonly Button knob = null!;
    [Inject] private readonly Screens screens = null!;

    protected override void LateUpdate()
    {
        knob.Touchable = screens.Open.Count == 0 && Game.Scenes.Active is not null;
        knob.Opacity = knob.Touchable ? 0.8f : 0;
    }
}
