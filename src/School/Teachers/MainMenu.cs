namespace Pawnhollow.School;

/// <summary>The scene in which a teacher or a parent chooses which child plays.</summary>
public sealed class MainMenu : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. Garden.Pictures(game)], progress);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = Garden.Grass;
        scene.Add(Garden.Make([]));
        scene.Add(new Canvas("Main menu") { new MainMenuController() });
    }
}
