using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>
/// Starts chess matches from the title. It asks first as long as the player has not begun the story, because a whole board is a lot at
/// once.
/// </summary>
public sealed class BattleArenaLauncher : Component
{
    [Inject] private readonly ProfileStatusManager progress = null!;
    [Inject] private readonly Framework.Screens screens = null!;
    [Inject] private readonly SceneSystem scenes = null!;
    [Inject] private readonly IAnalytics analytics = null!;
    [Inject] private readonly MatchLauncher launcher = null!;

    /// <summary>
    /// The primary button of the title with its stalk, and the match button. The question replaces them by its own while it is open.
    /// </summary>
    public IReadOnlyList<Element> Replaced { get; set; } = [];

    /// <summary>Does the same as the primary button of the title.</summary>
    public required Action PlayStory { get; init; }

    /// <summary>Starts a match at once if the player has asked for one elsewhere.</summary>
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
