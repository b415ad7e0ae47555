namespace Pawnhollow.Shell;

/// <summary>
/// Where the services of the family are, and in which of its worlds this game plays. Each world has accounts, children and saves of its
/// own: whoever comes back to one finds all as it was.
/// </summary>
public sealed class BackendSettings
{
    /// <param name="addresses">From the settings file; without one there is nobody to ask.</param>
    /// <param name="link">May take a tester off the net.</param>
    /// <param name="log">Hears of what is not understood.</param>
    public BackendSettings(ServiceAddresses addresses, LaunchLink link, Log log)
    {
        Addresses = addresses.Family;
        BackendEnvironment = Addresses.Login.IsOnline ? Read(Addresses.Environment, log) : BackendEnvironment.Stub;
        if (link.TestDomain is not { } wish) return;
        if (wish == "stub") BackendEnvironment = BackendEnvironment.Stub;
        else if (wish != Name) log.Warn($"The link asks for the world \"{wish}\", but the settings file leads only to \"{Name}\" and \"stub\".");
    }

    public FamilyAddresses Addresses { get; }

    public BackendEnvironment BackendEnvironment { get; }

    public bool IsOffline => BackendEnvironment == BackendEnvironment.Stub;

    /// <summary>As the accounts that all games share are marked.</summary>
    public string Name => NameOf(BackendEnvironment);

    /// <summary>Under which something is kept that belongs to this world alone.</summary>
    public string KeyOf(string key) => BackendEnvironment == BackendEnvironment.Production ? key : $"{key}.{Name}";

    private static string NameOf(BackendEnvironment environment) => environment.ToString().ToLowerInvariant();

    private static BackendEnvironment Read(string name, Log log)
    {
        foreach (var environment in Enum.GetValues<BackendEnvironment>())
        {
            if (NameOf(environment) == name) return environment;
        }
        log.Error($"The settings file names the world \"{name}\", which nobody knows. The game plays without servers.");
        return BackendEnvironment.Stub;
    }
}
