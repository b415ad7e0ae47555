/*
 * Builds a debug page whose controls write each change straight to its target, so there is no step
 * for saving. The rows below the label go to the tester's stored settings, which is why a button
 * to quit follows them. If sample services are bound, extra rows come first and change the running
 * stub instead.
 */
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
        // One list serves for the names, the selected position and the lookup of the choice, so
        // that a position means the same environment in all three.
        var environments = backend.Environments.ToList();
        Add(MakeScrollable(new Column(12, "Start").Aligned(Anchor.TopLeft).Holding(
        [
            .. network is null ? [] : Samples(network),
            MakeLabel("From the next start on:").High(34).FillWidth(),
            MakeRow("Server environment",
                Choice(environments, environments.IndexOf(backend.Name), chosen => tests.BackendEnvironment = environments[chosen], "world")),
            MakeRow("Configuration", Choice(Enum.GetNames<SplitToolEnv>(), (int)tests.SplitToolEnvironment,
                chosen => tests.SplitToolEnvironment = (SplitToolEnv)chosen, "configuration")),
            MakeRow("Save progress on this computer only", new Toggle("switch", tests.IsLocal, changed: isLocal => tests.IsLocal = isLocal, name: "local")),
            MakeRow("Send analytics as test data",
                new Toggle("switch", tests.UseTestAnalytics, changed: isTest => tests.UseTestAnalytics = isTest, name: "analytics")),
            MakeRow("Quit now", MakeButton("Quit", () => Game.Quit(), "end")),
        ])));
    }

    /// <summary>
    /// A delay that is not in the list gives -1, raised to 0: with a delay of 2 the first entry is
    /// shown, yet the stub keeps 2 until something is chosen. Choosing position 2 sets 3 seconds.
    /// </summary>
    private IEnumerable<Element> Samples(NetworkStub network) =>
    [
        MakeRow("Response time of accounts (seconds)", Choice([.. Delays.Select(delay => $"{delay}")], Math.Max(0, Delays.IndexOf(network.Delay)),
            chosen => network.Delay = Delays[chosen], "delay")),
        MakeRow("Accounts return errors", new Toggle("switch", network.InternalError, changed: isBroken => network.InternalError = isBroken, name: "trouble")),
    ];

    /// <summary>
    /// Reports the position of the choice, not its text, so callers must keep the options in the
    /// order of the values they look up.
    /// </summary>
    private static Element Choice(IReadOnlyList<string> options, int chosen, Action<int> changed, string name) =>
        new DropDown(options, chosen, changed, name).Sized(300, 60);
}
