using Pawnhollow.Core;

namespace Pawnhollow.Galleries;

/// <summary>
/// Services for the scenes of the legacy games. Profiles and the parent's address are stored separately, and the address is never sent.
/// </summary>
internal static class FirstGames
{
    /// <summary>A separate prefix: profiles under the legacy games' own prefix would be migrated and deleted.</summary>
    private const string Prefix = "GALLERY_";

    public static void Install(Container services)
    {
        new DataStorageInstaller(Prefix).Install(services);
        services.Bind(new ParentsService(services.Get<WebRequests>(), services.Get<Log>()));
        services.Bind<AccountManager>();
        new LegacyProfileInstaller().Install(services);
    }
}
