namespace Pawnhollow.School;

/// <summary>Makes the whole game that of a school. It comes after all content, and before anybody plays.</summary>
public static class SchoolProduct
{
    public static void Install(Game game)
    {
        game.Content.Add<SceneTemplate>(nameof(Login), () => new Login());
        game.Content.Add<SceneTemplate>(nameof(MainMenu), () => new MainMenu());
        if (!game.Services.Has<SchoolSettings>()) game.Services.Bind(SettingsFor(game));
        new SchoolInstaller().Install(game.Services);
    }

    /// <summary>Testers don't want to wait until the school is asked again.</summary>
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
