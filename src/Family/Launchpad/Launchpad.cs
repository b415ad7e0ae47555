namespace Pawnhollow.Family;

/// <summary>Scene with all games as islands in the sea. The running one is in the middle, with a button that opens it.</summary>
public sealed class Launchpad : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load(Pictures(game), progress);

    public override void Build(Scene scene) => scene.Add(new Canvas("Sea") { new LaunchpadView() });

    /// <summary>Names of the pictures to load before the islands are shown.</summary>
    internal static IReadOnlyCollection<string> Pictures(Game game) =>
        [.. Seascape.Pictures, .. game.Content.All<LaunchpadAppItem>().SelectMany(app => Island.Pictures(app).Append(app.Logo))];
}
