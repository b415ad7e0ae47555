namespace Pawnhollow;

/// <summary>Hides the button of the debug menu, at the left edge of the window, while a sheet is open or the menu is disabled.</summary>
public sealed class DebugModeLauncher : Component
{
    [Self] private readonly Button button = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly DebugSystem debugSystem = null!;

    protected override void LateUpdate()
    {
        button.Touchable = debugSystem.Enabled && screens.Open.Count == 0 && Game.Scenes.Active is not null;
        button.Opacity = button.Touchable ? 0.8f : 0;
    }
}
