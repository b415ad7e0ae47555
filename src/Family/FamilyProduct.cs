namespace Pawnhollow.Family;

/// <summary>
/// Installs the family edition: its scenes, services and music. Call it after all content is registered, and before a child plays.
/// </summary>
public static class FamilyProduct
{
    /// <summary>Names of the scenes that only this edition has. They run without a profile, because nobody plays in them.</summary>
    public static IReadOnlyList<string> Scenes { get; } =
        [nameof(FamilyIntro), nameof(WhoPlays), nameof(IslandsOverview), nameof(Launchpad), nameof(AppsHub), nameof(FamilySettings)];

    public static void Install(Game game)
    {
        game.Content.Add<SceneTemplate>(nameof(FamilyIntro), () => new FamilyIntro());
        game.Content.Add<SceneTemplate>(nameof(WhoPlays), () => new WhoPlays());
        game.Content.Add<SceneTemplate>(nameof(IslandsOverview), () => new IslandsOverview());
        game.Content.Add<SceneTemplate>(nameof(Launchpad), () => new Launchpad());
        game.Content.Add<SceneTemplate>(nameof(AppsHub), () => new AppsHub());
        FamilyApps.AddTo(game.Content);
        game.Content.Add<SceneTemplate>(nameof(FamilySettings), () => new FamilySettings());
        new FamilyInstaller().Install(game.Services);
        LaunchpadMusic.AddTo(game);
    }
}
