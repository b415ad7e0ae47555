namespace Pawnhollow.Family;

/// <summary>Scene with the islands of all games from above, where the family selects a profile.</summary>
public sealed class IslandsOverview : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load(Launchpad.Pictures(game), progress);

    public override void Build(Scene scene) => scene.Add(new Canvas("Sea") { new IslandsView() });
}
