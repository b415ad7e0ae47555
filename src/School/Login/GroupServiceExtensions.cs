using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

internal static class GroupServiceExtensions
{
    /// <summary>Whether the user who has signed in has a class; null when no service tells that now.</summary>
    public static async Task<bool?> HasClass(this IGroupService groups, LoginToken login, Log log, CancellationToken end = default)
    {
        try
        {
            return (await login.Ask(() => groups.GetGroupsInfo(end), end)).Count > 0;
        }
        catch (ServiceException exception)
        {
            log.Info($"No service tells whether there is a class now: {exception.Message}");
            return null;
        }
    }
}
