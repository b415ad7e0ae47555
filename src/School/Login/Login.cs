namespace Pawnhollow.School;

/// <summary>First scene of the school version: shows the login flow.</summary>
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
