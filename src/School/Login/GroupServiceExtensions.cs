using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

internal static class GroupServiceExtensions
{
    /// <summary>Returns whether the signed-in user has a class, or null if the request fails.</summary>
    public static async Task<bool?> HasClass(this IGroupService groups, LoginToken login, Log log, CancellationToken token = default)
    {
        try
        {
            return (await login.Ask(() => groups.GetGroupsInfo(token), token)).Count > 0;
        }
        catch (ServiceException exception)
        {
            log.Info($"Could not find out whether the user has a class: {exception.Message}");
            return null;
        }
    }
}
