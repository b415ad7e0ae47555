namespace Pawnhollow.Family;

/// <summary>
/// Asks who plays when the game returns to the foreground. The back arrow and the current player's face continue the game.
/// </summary>
public sealed class QuickGameMenu : Sheet
{
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly StoryLauncher story = null!;
    [Inject] private readonly Players players = null!;

    public QuickGameMenu() : base("Quick menu") => Page.Holding(TitleScenery.MakeSheet(), new GameProfileScreen(RequestClose, Choose));

    private void Choose(string id)
    {
        // Ignores a child who has left the list since the tap. Otherwise, it would continue the game of a sibling.
        if (children.Get(id) is not { } child) return;
        players.Confirm();
        if (child.Equals(current.Profile)) Close();
        else _ = story.ChangeTo(child);
    }
}
