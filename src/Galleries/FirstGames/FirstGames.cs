using Pawnhollow.Core;
using Pawnhollow.Engine;

namespace Pawnhollow.Galleries;

/// <summary>
/// What scenes of the first games need. Their children and the address of their parent lie apart from all others, and the address is sent nowhere.
/// </summary>
internal static class FirstGames
{
    /// <summary>The children under the prefix of the first games themselves would be brought over and deleted there.</summary>
    private const string Prefix = "GALLERY_";

    public static void Install(Container services)
    {
        new DataStorageInstaller(Prefix).Install(services);
        services.Bind(new ParentsService(services.Get<WebRequests>(), services.Get<Log>()));
        services.Bind<AccountManager>();
        new LegacyProfileInstaller().Install(services);
    }
}
