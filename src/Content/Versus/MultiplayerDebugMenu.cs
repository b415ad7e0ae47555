namespace Pawnhollow.Content;

/// <summary>The page of the debug menu for matches: start from any position, end with any result.</summary>
internal sealed class MultiplayerDebugMenu(MultiplayerDebugSystem multiplayerDebugSystem) : DebuggerMenu
{
    protected override void OnCreated()
    {
        base.OnCreated();
        var states = new DropDown([.. multiplayerDebugSystem.DebugStates.Select(state => state.Name)], name: "position").Sized(420, 60);
        var customState = new TextField(hint: "FEN", name: "fen").Sized(420, 60);
        var type = new DropDown(["Two children", "Child and computer", "The computer alone"], (int)multiplayerDebugSystem.MatchType,
            changed: chosen => multiplayerDebugSystem.MatchType = (MatchType)chosen, name: "match type").Sized(420, 60);
        Add(MakeScrollable(new Column(16, "Match")
        {
            Do("Begin from there", "begin", () => multiplayerDebugSystem.ForceRestartWithState(states.Value), states),
            Do("Begin from there", "begin own", () => multiplayerDebugSystem.ForceRestartWithCustomState(customState.Value), customState),
            Do("Begin anew", "begin anew", multiplayerDebugSystem.ForceRestart, type),
            new Row(12, "End")
            {
                Do("A draw", "end draw", () => multiplayerDebugSystem.ForceMatchEnd(Winner.Draw)),
                Do("White wins", "end white", () => multiplayerDebugSystem.ForceMatchEnd(Winner.White)),
                Do("Black wins", "end black", () => multiplayerDebugSystem.ForceMatchEnd(Winner.Black)),
            },
        }.Aligned(Anchor.TopLeft)));
    }

    /// <summary>Creates a row with a button that runs the action and returns to the match.</summary>
    private Row Do(string text, string name, Action done, params IEnumerable<Element> before) => new Row(16, name + " line")
        .Holding(before).Holding(MakeButton(text, () =>
        {
            done();
            CloseMenu();
        }, name));
}
