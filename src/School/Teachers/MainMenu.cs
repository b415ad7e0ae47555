namespace Pawnhollow.School;

/// <summary>Scene in which an adult selects the profile that plays.</summary>
public sealed class MainMenu : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. TitleScenery.Pictures(game)], progress);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = TitleScenery.Grass;
        scene.Add(TitleScenery.Make([]));
        scene.Add(new Canvas("Main menu") { new MainMenuController() });
    }
}
