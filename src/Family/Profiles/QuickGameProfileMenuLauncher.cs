using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Asks who plays when the window returns after it was minimised during play, because another child may be at the computer now. Does not
/// ask if there is only one profile, in a match of two friends, or on screens where the players choose anyway.
/// </summary>
public sealed class QuickGameProfileMenuLauncher(Game game, IProfileManager children, Screens screens, SpinnerView spinner, SceneSystem scenes,
    RoutineScope routineScope, LaunchSettings settings) : IStartable, IDisposable
{
    private Routine? menu;

    private bool IsPlaying => game.Scenes.Find(nameof(ProfileContext)) is { } child && game.Scenes.Active is { } active
        && (child.Services.Get<WorldSystem>().Find(active.Name) is not null || IsMatchAgainstRival(active.Services))
        && settings.QuickMenuLauncherUnaffectedScenes.All(name => game.Scenes.Find(name) is null);

    private static bool IsMatchAgainstRival(Container services) =>
        services.Find<MultiplayerController>() is { IsPlaying: true } && services.Get<MultiplayerSettings>().MatchType == MatchType.HumanVsAI;

    public void Start() => game.Suspended += OnApplicationPaused;

    public void Dispose() => game.Suspended -= OnApplicationPaused;

    private void OnApplicationPaused(bool isPaused)
    {
        if (settings.QuickGameProfileOnFocusEnabled && !isPaused && menu is not { IsRunning: true }) menu = routineScope.Run(Ask);
    }

    /// <summary>
    /// Asks who plays, but not before the sync with other devices is done. It shows the spinner, and reloads the game if they have better progress.
    /// </summary>
    private async Task Ask()
    {
        await Frame();
        await Until(() => spinner.Sources.Count == 0 && scenes.LoadingQueue.Count == 0 && game.Display.Cover is null);
        if (IsPlaying && children.Count > 1) await screens.Show(new QuickGameMenu());
    }
}
