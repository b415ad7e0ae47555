namespace Pawnhollow.School;

/// <summary>Where a school day begins: who comes, and how everybody gets to the game from here.</summary>
public sealed class Login : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. TitleScenery.Pictures(game)], progress);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = TitleScenery.Grass;
        scene.Add(TitleScenery.Make([]));
        scene.Add(new Canvas("Login") { new TeacherStudentLoginFlowController() });
    }
}
