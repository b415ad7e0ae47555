namespace Pawnhollow.School;

/// <summary>Makes the whole game that of a school. It comes after all content, and before anybody plays.</summary>
public static class SchoolProduct
{
    public static void Install(Game game)
    {
        game.Content.Add<SceneTemplate>(nameof(Login), () => new Login());
        game.Content.Add<SceneTemplate>(nameof(MainMenu), () => new MainMenu());
        new SchoolInstaller().Install(game.Services);
    }
}
