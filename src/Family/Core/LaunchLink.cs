namespace Pawnhollow.Family;

/// <summary>What the link says that opened the game. It comes from outside: it can only choose among those who are here.</summary>
public sealed class LaunchLink(AppInfo app, Game game)
{
    private const string Tester = "--tester";

    public string? UserId => Find(DeepLinkParameters.UserId);

    public string? ProfileId => Find(DeepLinkParameters.ReferrerProfile);

    /// <summary>Whether another game has sent the child here, to play at once.</summary>
    public bool HasReferrer => app.IsLaunchParameterPresent(DeepLinkParameters.ReferrerApp);

    /// <summary>In which world a tester wants to play.</summary>
    public string? TestDomain => IsTester ? Find(DeepLinkParameters.TestDomain) : null;

    /// <summary>Whether a tester wants to play as if this were the only game on the computer.</summary>
    public bool BypassesSharedLogin => IsTester && string.Equals(Find(DeepLinkParameters.BypassSharedLoginStorage), "true", StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether a tester wants all games to forget their accounts.</summary>
    public bool DeletesSharedLogin => IsTester && app.IsLaunchParameterPresent(DeepLinkParameters.DeleteSharedLoginData);

    /// <summary>Anybody can write a link, but not the words before it.</summary>
    public bool IsTester => game.Settings.Arguments.Contains(Tester);

    private string? Find(string name) => app.ExtractLaunchParameter(name) is { Length: > 0 } value ? Uri.UnescapeDataString(value) : null;
}
