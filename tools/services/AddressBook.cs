/*
 * Derives the addresses of the school game, the family game and their shared services from one
 * root, so that they lead to the same local server. Create fills the nested address objects and
 * calls Login once for each game. Paths are appended by plain concatenation, so the root must come
 * without a trailing slash.
 */
using Pawnhollow.Backend;

namespace Pawnhollow.LocalServices;

/// <summary>Creates the <see cref="ServiceAddresses"/> that lead the game to the local services.</summary>
internal sealed class AddressBook(string root)
{
    /// <summary>
    /// The client ID is the only setting in which the two logins differ, so the shared endpoints
    /// can tell the games apart only by it.
    /// </summary>
    public const string SchoolClient = "pawnhollow-school";
    public const string FamilyClient = "pawnhollow-family";

    /// <summary>
    /// Builds a new object on each call. Some values are prefixes rather than full routes: Files
    /// ends in a slash so that a file name can follow directly, while the routes for Releases and
    /// Feedback continue below the address given here. The family login page already has a query,
    /// so a further parameter must be joined to it with an ampersand.
    /// </summary>
    public ServiceAddresses Create() => new()
    {
        School = new SchoolAddresses
        {
            Login = Login(SchoolClient),
            Host = $"{root}/school",
            Storage = $"{root}/school",
            TeacherGuide = $"{root}/pages/teacher-guide",
            TeacherCodes = [4711, 8152, 99001],
            Terms = $"{root}/pages/terms",
            Privacy = $"{root}/pages/privacy",
            AppCatalog = $"{root}/pages/store",
        },
        Family = new FamilyAddresses
        {
            // A separate environment, so that test accounts never mix with real family accounts on the same machine.
            Environment = "qa",
            Login = Login(FamilyClient),
            Users = $"{root}/users",
            Account = $"{root}/account",
            UsernameAvailable = $"{root}/username-available",
            Children = $"{root}/families",
            Storage = $"{root}/family",
            Configuration = $"{root}/configuration",
            Milestones = $"{root}/milestones",
            Files = $"{root}/files/",
            Pages = new FamilyPages
            {
                Login = $"{root}/pages/login?from=app",
                Signup = $"{root}/pages/signup",
                DeleteAccount = $"{root}/pages/delete-account",
                Privacy = $"{root}/pages/privacy",
                Terms = $"{root}/pages/terms",
                Help = $"{root}/pages/help",
                Store = $"{root}/pages/store",
                Ratings = $"{root}/pages/ratings",
            },
        },
        Analytics = $"{root}/2/httpapi",
        AnalyticsKey = "local",
        Diagnostics = $"{root}/diagnostics",
        DataDump = root,
        Support = "help@pawnhollow.test",
        Feedback = $"{root}/feedback",
        Parents = $"{root}/parents",
        Releases = $"{root}/releases",
    };

    /// <summary>
    /// The audience is the bare root for both clients, so a change here affects the school and the
    /// family login together.
    /// </summary>
    private OAuthSettings Login(string client) => new()
    {
        AuthorizationEndpoint = $"{root}/authorize",
        TokenEndpoint = $"{root}/token",
        RevokeTokenEndpoint = $"{root}/revoke",
        SessionDestructionEndpoint = $"{root}/logout",
        ClientId = client,
        Audience = root,
    };
}
