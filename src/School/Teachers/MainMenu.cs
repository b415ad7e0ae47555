namespace Pawnhollow.School;

/// <summary>Where whoever looks after the children chooses who plays.</summary>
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
