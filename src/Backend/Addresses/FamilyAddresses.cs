using System.Globalization;

namespace Pawnhollow.Backend;

/// <summary>The services that all games of the family share. None of the addresses ends with a slash.</summary>
public sealed record FamilyAddresses
{
    /// <summary>Which of the family's worlds these addresses lead to: "production", or one in which things are tried.</summary>
    [Stored("environment")] public string Environment { get; init; } = "production";

    /// <summary>The part of an address that is different in each world.</summary>
    [Stored("domain")] public string Domain { get; init; } = "";

    /// <summary>What that part is in another world, with {0} for the name of the world. Without it there is no other world.</summary>
    [Stored("domainFormat")] public string DomainFormat { get; init; } = "";

    [Stored("login")] public OAuthSettings Login { get; init; } = new();

    /// <summary>The accounts, also those that have no name yet.</summary>
    [Stored("users")] public string Users { get; init; } = "";

    /// <summary>The account that is signed in.</summary>
    [Stored("account")] public string Account { get; init; } = "";

    /// <summary>Tells whether a name is free.</summary>
    [Stored("usernameAvailable")] public string UsernameAvailable { get; init; } = "";

    /// <summary>The children of each account.</summary>
    [Stored("children")] public string Children { get; init; } = "";

    /// <summary>Keeps what the children have reached.</summary>
    [Stored("storage")] public string Storage { get; init; } = "";

    /// <summary>Storages for the same in worlds that have one of their own, by the names of these worlds.</summary>
    [Stored("storages")] public IReadOnlyDictionary<string, string> Storages { get; init; } = new Dictionary<string, string>();

    /// <summary>What can be changed without a new release.</summary>
    [Stored("configuration")] public string Configuration { get; init; } = "";

    /// <summary>The same for those who try out what may come, by the names of what they try.</summary>
    [Stored("configurations")] public IReadOnlyDictionary<string, string> Configurations { get; init; } = new Dictionary<string, string>();

    /// <summary>Takes the moments that matter in the life of an account.</summary>
    [Stored("milestones")] public string Milestones { get; init; } = "";

    /// <summary>Pictures, music and animations. The name of the file follows directly.</summary>
    [Stored("files")] public string Files { get; init; } = "";

    [Stored("pages")] public FamilyPages Pages { get; init; } = new();

    /// <summary>
    /// The same services in another world. Names of accounts, the list of children and most files are the same in all of them.
    /// </summary>
    public FamilyAddresses ForEnvironment(string world)
    {
        if (world == Environment) return this;
        var domain = string.Format(CultureInfo.InvariantCulture, DomainFormat, world);
        return this with
        {
            Environment = world,
            Login = Login with
            {
                AuthorizationEndpoint = Move(Login.AuthorizationEndpoint),
                TokenEndpoint = Move(Login.TokenEndpoint),
                RevokeTokenEndpoint = Move(Login.RevokeTokenEndpoint),
                SessionDestructionEndpoint = Move(Login.SessionDestructionEndpoint),
            },
            Users = Move(Users),
            Account = Move(Account),
            Storage = Storages.GetValueOrDefault(world, Storage),
            Configuration = Move(Configuration),
            Milestones = Move(Milestones),
            Files = world == "stage" ? Move(Files) : Files,
            Pages = Pages with { Login = Move(Pages.Login), Signup = Move(Pages.Signup), DeleteAccount = Move(Pages.DeleteAccount) },
        };

        string Move(string address) => Domain.Length == 0 ? address : address.Replace(Domain, domain, StringComparison.Ordinal);
    }
}
