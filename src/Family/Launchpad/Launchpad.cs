namespace Pawnhollow.Family;

/// <summary>Shows all games of the family as islands in the sea. The one that runs is in the middle, and a flower leads into it.</summary>
public sealed class Launchpad : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load(Pictures(game), progress);

    public override void Build(Scene scene) => scene.Add(new Canvas("Sea") { new LaunchpadView() });

    /// <summary>What has to be painted before a child sees the islands.</summary>
    internal static IReadOnlyCollection<string> Pictures(Game game) =>
        [.. Seascape.Pictures, .. game.Content.All<LaunchpadAppItem>().SelectMany(app => Island.Pictures(app).Append(app.Logo))];
}
