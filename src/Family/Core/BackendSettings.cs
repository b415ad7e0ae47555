namespace Pawnhollow.Family;

/// <summary>
/// Where the services of the family are, and in which of its worlds this game plays. Each world has accounts, children and saves of its
/// own: a family that comes back to one finds all as it was.
/// </summary>
public sealed class BackendSettings
{
    private readonly Log log;
    private readonly string configuration;
    private readonly bool isTester;
    private readonly bool isLocal;

    /// <param name="addresses">From the settings file; without one there are no services to ask.</param>
    /// <param name="link">May take a tester to another world.</param>
    /// <param name="tests">The same, from one start to the next.</param>
    /// <param name="log">Hears of what is not understood.</param>
    /// <param name="settings">May keep all that children find on this computer.</param>
    public BackendSettings(ServiceAddresses addresses, LaunchLink link, TestSettings tests, Log log, LaunchSettings settings)
    {
        (this.log, isTester, isLocal) = (log, link.IsTester, tests.IsLocal || settings.IsLocal);
        Addresses = addresses.Family;
        configuration = Addresses.Configuration;
        if (Addresses.Login.IsOnline) BackendEnvironment = Read(Addresses.Environment);
        Environments = Addresses.Domain.Length > 0 && BackendEnvironment == BackendEnvironment.Production
            ? [.. Enum.GetValues<BackendEnvironment>().Select(NameOf)]
            : [.. new[] { Name, NameOf(BackendEnvironment.Stub) }.Distinct()];
        if ((link.TestDomain ?? tests.BackendEnvironment) is { Length: > 0 } wish) GoTo(wish);
        if (tests.SplitToolEnvironment != SplitToolEnv.Production) SplitToolEnv = tests.SplitToolEnvironment;
    }

    /// <summary>The names of those to which the settings file leads. The addresses of all others are made from those of production.</summary>
    public IReadOnlyList<string> Environments { get; }

    public FamilyAddresses Addresses { get; private set; }

    public BackendEnvironment BackendEnvironment { get; private set; } = BackendEnvironment.Stub;

    public bool IsOffline => BackendEnvironment == BackendEnvironment.Stub;

    /// <summary>Whether there are no services, and a tester finds accounts and children to try the screens with.</summary>
    public bool HasSamples => IsOffline && isTester;

    /// <summary>Whether a family can have an account here.</summary>
    public bool HasAccounts => !IsOffline || HasSamples;

    /// <summary>Whether an account keeps what its children find, and not only who they are.</summary>
    public bool HasCloud => HasAccounts && !isLocal;

    /// <summary>The name of this world, with which the accounts are marked that all games share.</summary>
    public string Name => NameOf(BackendEnvironment);

    /// <summary>
    /// Chooses the service that is asked for the configuration from the next time on. Without an address for it, all stays as families have it.
    /// </summary>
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

    /// <summary>The key under which something is kept that belongs to this world alone.</summary>
    public string KeyOf(string key) => BackendEnvironment == BackendEnvironment.Production ? key : $"{key}.{(HasSamples ? "sample" : Name)}";

    private static string NameOf(BackendEnvironment environment) => environment.ToString().ToLowerInvariant();

    private static BackendEnvironment? Find(string name) =>
        Enum.GetValues<BackendEnvironment>().Where(one => NameOf(one) == name || $"{one:D}" == name).Cast<BackendEnvironment?>().FirstOrDefault();

    private BackendEnvironment Read(string name)
    {
        if (Find(name) is { } environment) return environment;
        log.Error($"The settings file names the world \"{name}\", which nobody knows. The game plays without servers.");
        return BackendEnvironment.Stub;
    }

    private void GoTo(string wish)
    {
        if (Find(wish) is not { } environment || !Environments.Contains(NameOf(environment)))
        {
            log.Warn($"A tester wants to play in the world \"{wish}\", but the settings file leads only to {string.Join(", ", Environments)}.");
            return;
        }
        BackendEnvironment = environment;
        if (!IsOffline) Addresses = Addresses.ForEnvironment(Name);
    }
}
