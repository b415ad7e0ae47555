namespace Pawnhollow.Family;

/// <summary>The testers' page about the next start: in which world the game plays, and what it asks there.</summary>
public sealed class TestConfigurationView : DebuggerMenu
{
    [Inject] private readonly TestSettings tests = null!;
    [Inject] private readonly BackendSettings backend = null!;

    protected override void Created()
    {
        base.Created();
        var worlds = backend.Worlds.ToList();
        Add(Scrolled(new Column(12, "Start")
        {
            Say("From the next start on:").High(34).FillWidth(),
            Line("World", Choice(worlds, worlds.IndexOf(backend.Name), chosen => tests.BackendEnvironment = worlds[chosen], "world")),
            Line("Configuration", Choice(Enum.GetNames<SplitToolEnv>(), (int)tests.SplitToolEnvironment,
                chosen => tests.SplitToolEnvironment = (SplitToolEnv)chosen, "configuration")),
            Line("Keep all crowns on this computer", new Toggle("switch", tests.IsLocal, changed: isLocal => tests.IsLocal = isLocal, name: "local")),
            Line("End now", Act("End", () => Game.Quit(), "end")),
        }.Aligned(Anchor.TopLeft)));
    }

    private static Element Choice(IReadOnlyList<string> options, int chosen, Action<int> changed, string name) =>
        new DropDown(options, chosen, changed, name).Sized(300, 60);
}
