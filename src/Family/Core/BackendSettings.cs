namespace Pawnhollow.Family;

/// <summary>
/// Selects the server environment and the addresses of its services. Each environment has its own accounts, profiles and saves, so a family
/// that returns to one finds everything as it was.
/// </summary>
public sealed class BackendSettings
{
    private readonly Log log;
    private readonly string configuration;
    private readonly bool isTester;
    private readonly bool isLocal;

    /// <param name="addresses">Server addresses from the settings file. Without a login server, the game is offline.</param>
    /// <param name="link">Can select another environment for a tester.</param>
    /// <param name="tests">What a tester has selected in an earlier session, such as the environment.</param>
    /// <param name="settings">Can keep all progress on this computer.</param>
    public BackendSettings(ServiceAddresses addresses, LaunchLink link, TestSettings tests, Log log, LaunchSettings settings)
    {
        (this.log, isTester, isLocal) = (log, link.IsTester, tests.IsLocal || settings.IsLocal);
        Addresses = addresses.Family;
        configuration = Addresses.Configuration;
        if (Addresses.Login.IsOnline && Find(Addresses.Environment) is { } environment) BackendEnvironment = environment;
        // After a mistake in the settings file, families still need their own profiles. The services count as unreachable.
        if (addresses.Fault is not null) BackendEnvironment = BackendEnvironment.Production;
        Environments = Addresses.Domain.Length > 0 && BackendEnvironment == BackendEnvironment.Production
            ? [.. Enum.GetValues<BackendEnvironment>().Select(NameOf)]
            : [.. new[] { Name, NameOf(BackendEnvironment.Stub) }.Distinct()];
        if ((link.TestDomain ?? tests.BackendEnvironment) is { Length: > 0 } requested) SwitchTo(requested);
        if (tests.SplitToolEnvironment != SplitToolEnv.Production) SplitToolEnv = tests.SplitToolEnvironment;
    }

    /// <summary>
    /// Names of the environments that a tester can select. If no production domain is configured, these are only the configured environment
    /// and the stub, because the addresses of all others are derived from that domain.
    /// </summary>
    public IReadOnlyList<string> Environments { get; }

    public FamilyAddresses Addresses { get; private set; }

    public BackendEnvironment BackendEnvironment { get; private set; } = BackendEnvironment.Stub;

    public bool IsOffline => BackendEnvironment == BackendEnvironment.Stub;

    /// <summary>Whether the game is offline and offers a tester sample accounts and profiles.</summary>
    public bool HasSamples => IsOffline && isTester;

    /// <summary>Whether a family can have an account.</summary>
    public bool HasAccounts => !IsOffline || HasSamples;

    /// <summary>Whether an account stores progress too, not only profiles.</summary>
    public bool HasCloud => HasAccounts && !isLocal;

    /// <summary>Name of the environment. The accounts that all games share are marked with it.</summary>
    public string Name => NameOf(BackendEnvironment);

    /// <summary>Selects the configuration service for the next request. Without an address for it, production is used.</summary>
    public SplitToolEnv SplitToolEnv
    {
        get;
        set
        {
            var endpoint = Addresses.Configurations.GetValueOrDefault($"{value}", "");
            if (endpoint.Length == 0 && value != SplitToolEnv.Production) log.Warn($"Endpoint not set for env {value}, defaulting to prod");
            field = endpoint.Length == 0 ? SplitToolEnv.Production : value;
            Addresses = Addresses with { Configuration = endpoint.Length == 0 ? configuration : endpoint };
        }
    } = SplitToolEnv.Production;

    /// <summary>Returns the storage key for data that belongs to this environment only.</summary>
    public string KeyOf(string key) => BackendEnvironment == BackendEnvironment.Production ? key : $"{key}.{(HasSamples ? "sample" : Name)}";

    /// <summary>
    /// Returns the storage key for data of the profiles on this computer. An offline game shares them with production, because a game may get its services
    /// later, or lose them.
    /// </summary>
    public string ProfileKeyOf(string key) => IsOffline && !HasSamples ? key : KeyOf(key);

    private static string NameOf(BackendEnvironment environment) => environment.ToString().ToLowerInvariant();

    private static BackendEnvironment? Find(string name) =>
        Enum.TryParse<BackendEnvironment>(name, ignoreCase: true, out var environment) && Enum.IsDefined(environment) ? environment : null;

    private void SwitchTo(string requested)
    {
        if (Find(requested) is not { } environment || !Environments.Contains(NameOf(environment)))
        {
            log.Warn($"A tester has selected the environment \"{requested}\", but the settings file only offers {string.Join(", ", Environments)}.");
            return;
        }
        BackendEnvironment = environment;
        if (!IsOffline) Addresses = Addresses.ForEnvironment(Name);
    }
}
