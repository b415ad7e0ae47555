using System.Globalization;

namespace Pawnhollow.Backend;

/// <summary>Addresses of the services for family accounts, which several games share. Only <see cref="Files"/> ends with a slash.</summary>
public sealed record FamilyAddresses
{
    /// <summary>The server environment of these addresses: "production" or a test environment.</summary>
    [Stored("environment")] public string Environment { get; init => field = value.ToLowerInvariant(); } = "production";

    /// <summary>The part of the addresses that differs between environments.</summary>
    [Stored("domain")] public string Domain { get; init; } = "";

    /// <summary>Format of <see cref="Domain"/> for another environment; {0} is its name.</summary>
    [Stored("domainFormat")] public string DomainFormat { get; init; } = "";

    [Stored("login")] public OAuthSettings Login { get; init; } = new();

    /// <summary>Address for creating anonymous accounts and migrating them to others.</summary>
    [Stored("users")] public string Users { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>Address of the signed-in account.</summary>
    [Stored("account")] public string Account { get; init; } = "";

    [Stored("usernameAvailable")] public string UsernameAvailable { get; init; } = "";

    /// <summary>Address of the child profiles of each account.</summary>
    [Stored("children")] public string Children { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>Address of the cloud storage for the children's progress.</summary>
    [Stored("storage")] public string Storage { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>Separate cloud storages of some environments, by environment name.</summary>
    [Stored("storages")] public IReadOnlyDictionary<string, string> Storages { get; init; } = new Dictionary<string, string>();

    /// <summary>Address of the remote configuration: settings that can change without a new release.</summary>
    [Stored("configuration")] public string Configuration { get; init; } = "";

    /// <summary>Remote configurations that testers can choose instead, by the name of their environment.</summary>
    [Stored("configurations")] public IReadOnlyDictionary<string, string> Configurations { get; init; } = new Dictionary<string, string>();

    /// <summary>Address for the milestone events of an account.</summary>
    [Stored("milestones")] public string Milestones { get; init; } = "";

    /// <summary>Address of pictures, music and animations. Ends with a slash, so append the file name directly.</summary>
    [Stored("files")] public string Files { get; init => field = value.Length == 0 ? "" : value.TrimEnd('/') + '/'; } = "";

    [Stored("pages")] public FamilyPages Pages { get; init; } = new();

    /// <summary>
    /// Returns the addresses for another environment. Services that all environments share, such as that for child profiles, keep their
    /// address.
    /// </summary>
    public FamilyAddresses ForEnvironment(string environment)
    {
        if (environment == Environment) return this;
        var domain = string.Format(CultureInfo.InvariantCulture, DomainFormat, environment);
        return this with
        {
            Environment = environment,
            Login = Login with
            {
                AuthorizationEndpoint = Convert(Login.AuthorizationEndpoint),
                TokenEndpoint = Convert(Login.TokenEndpoint),
                RevokeTokenEndpoint = Convert(Login.RevokeTokenEndpoint),
                SessionDestructionEndpoint = Convert(Login.SessionDestructionEndpoint),
            },
            Users = Convert(Users),
            Account = Convert(Account),
            Storage = Storages.GetValueOrDefault(environment, Storage),
            Configuration = Convert(Configuration),
            Milestones = Convert(Milestones),
            Files = environment == "stage" ? Convert(Files) : Files,
            Pages = Pages with { Login = Convert(Pages.Login), Signup = Convert(Pages.Signup), DeleteAccount = Convert(Pages.DeleteAccount) },
        };

        string Convert(string address) => Domain.Length == 0 ? address : address.Replace(Domain, domain, StringComparison.Ordinal);
    }
}
