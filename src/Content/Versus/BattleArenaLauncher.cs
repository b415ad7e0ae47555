using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>
/// Leads from the title into whole matches. A child that has never begun the story is asked first, since a whole board is a lot at once;
/// each time, until it has.
/// </summary>
public sealed class BattleArenaLauncher : Component
{
    [Inject] private readonly ProfileStatusManager progress = null!;
    [Inject] private readonly Framework.Screens screens = null!;
    [Inject] private readonly SceneSystem scenes = null!;
    [Inject] private readonly IAnalytics analytics = null!;
    [Inject] private readonly MatchLauncher launcher = null!;

    /// <summary>The flower of the title with its stalk, and the way to here. While the question is open, others are in their place.</summary>
    public IReadOnlyList<Element> Replaced { get; set; } = [];

    /// <summary>What the flower does.</summary>
    public required Action PlayStory { get; init; }

    /// <summary>A child that has asked for a match elsewhere need not ask again.</summary>
    protected override void OnStarted()
    {
        if (launcher.ConsumeMatchRequest()) _ = Run(async () =>
        {
            await Until(() => Game.Display.Cover is null);
            LaunchBattleArena();
        });
    }

    public void LaunchBattleArena() => _ = Run(async () =>
    {
        analytics.LogEvent("Click Arena Mode");
        var answer = progress.Status.IsFirstLaunch ? await screens.Ask(new FirstMatchQuestion(Replaced)) : FirstMatchAnswer.Match;
        if (answer == FirstMatchAnswer.Match) _ = scenes.LoadScene(nameof(Versus));
        else if (answer == FirstMatchAnswer.Story) PlayStory();
    });
}
