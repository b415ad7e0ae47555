namespace Pawnhollow.School;

/// <summary>Turns the game into the school version. Install it after all content, and before a profile plays.</summary>
public static class SchoolProduct
{
    /// <summary>Names of the scenes that only this version has. They run without a profile, because nobody plays in them.</summary>
    public static IReadOnlyList<string> Scenes { get; } = [nameof(Login), nameof(MainMenu)];

    public static void Install(Game game)
    {
        game.Content.Add<SceneTemplate>(nameof(Login), () => new Login());
        game.Content.Add<SceneTemplate>(nameof(MainMenu), () => new MainMenu());
        // For testers, pupils are synced even after a few seconds in the background, so that changes at the school are soon visible.
        if (!game.Services.Has<SchoolSettings>())
            game.Services.Bind(TesterMode.IsEnabled(game) ? new SchoolSettings { IntervalThreshold = 5 } : new SchoolSettings());
        new SchoolInstaller().Install(game.Services);
    }
}
