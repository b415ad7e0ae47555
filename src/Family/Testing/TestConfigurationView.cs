namespace Pawnhollow.Family;

/// <summary>Debug page for the next start: server environment, configuration, cloud saves and analytics.</summary>
public sealed class TestConfigurationView : DebuggerMenu
{
    /// <summary>Response times of the sample services, in seconds. The last one is longer than a parent waits.</summary>
    private static readonly List<double> Delays = [0, 1, 3, 10];

    [Inject] private readonly TestSettings tests = null!;
    [Inject] private readonly BackendSettings backend = null!;

    /// <summary>Bound only if the services are samples.</summary>
    [Inject(Optional = true)] private readonly NetworkStub? network = null;

    protected override void OnCreated()
    {
        base.OnCreated();
        var worlds = backend.Environments.ToList();
        Add(Scrolled(new Column(12, "Start").Aligned(Anchor.TopLeft).Holding(
        [
            .. network is null ? [] : Samples(network),
            Say("From the next start on:").High(34).FillWidth(),
            Line("World", Choice(worlds, worlds.IndexOf(backend.Name), chosen => tests.BackendEnvironment = worlds[chosen], "world")),
            Line("Configuration", Choice(Enum.GetNames<SplitToolEnv>(), (int)tests.SplitToolEnvironment,
                chosen => tests.SplitToolEnvironment = (SplitToolEnv)chosen, "configuration")),
            Line("Keep all crowns on this computer", new Toggle("switch", tests.IsLocal, changed: isLocal => tests.IsLocal = isLocal, name: "local")),
            Line("Count this among the tests", new Toggle("switch", tests.UseTestAnalytics, changed: isTest => tests.UseTestAnalytics = isTest, name: "analytics")),
            Line("End now", Act("End", () => Game.Quit(), "end")),
        ])));
    }

    private IEnumerable<Element> Samples(NetworkStub network) =>
    [
        Line("Seconds until accounts answer", Choice([.. Delays.Select(delay => $"{delay}")], Math.Max(0, Delays.IndexOf(network.Delay)),
            chosen => network.Delay = Delays[chosen], "delay")),
        Line("Accounts are in trouble", new Toggle("switch", network.InternalError, changed: isBroken => network.InternalError = isBroken, name: "trouble")),
    ];

    private static Element Choice(IReadOnlyList<string> options, int chosen, Action<int> changed, string name) =>
        new DropDown(options, chosen, changed, name).Sized(300, 60);
}
