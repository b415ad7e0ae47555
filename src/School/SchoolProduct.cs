namespace Pawnhollow.School;

/// <summary>Makes the whole game that of a school. It comes after all content, and before anybody plays.</summary>
public static class SchoolProduct
{
    public static void Install(Game game)
    {
        game.Content.Add<SceneTemplate>(nameof(Login), () => new Login());
        game.Content.Add<SceneTemplate>(nameof(MainMenu), () => new MainMenu());
        if (!game.Services.Has<SchoolSettings>())
            game.Services.Bind(new SchoolSettings { ProfileCapacity = 60, ImportMode = ProfileImportMode.Multiple });
        new SchoolInstaller().Install(game.Services);
    }
}
