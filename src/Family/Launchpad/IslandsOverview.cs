namespace Pawnhollow.Family;

/// <summary>First scene after a start: the islands of all games from above, and the profiles to choose from.</summary>
public sealed class IslandsOverview : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load(Launchpad.Pictures(game), progress);

    public override void Build(Scene scene) => scene.Add(new Canvas("Sea") { new IslandsView() });
}
