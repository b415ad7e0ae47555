namespace Pawnhollow.School;

/// <summary>Turns the game into the school version. Install it after all content, and before a profile plays.</summary>
public static class SchoolProduct
{
    public static void Install(Game game)
    {
        game.Content.Add<SceneTemplate>(nameof(Login), () => new Login());
        game.Content.Add<SceneTemplate>(nameof(MainMenu), () => new MainMenu());
        if (!game.Services.Has<SchoolSettings>()) game.Services.Bind(SettingsFor(game));
        new SchoolInstaller().Install(game.Services);
    }

    /// <summary>For testers, pupils are synced even after a few seconds in the background, so that changes at the school are soon visible.</summary>
    private static SchoolSettings SettingsFor(Game game)
    {
        var settings = new SchoolSettings
        {
            ProfileCapacity = 60,
            ImportMode = ProfileImportMode.Multiple,
            AnalyticsScenes = [nameof(Login), nameof(MainMenu)],
        };
        return TesterMode.IsEnabled(game) ? settings with { IntervalThreshold = 5 } : settings;
    }
}
