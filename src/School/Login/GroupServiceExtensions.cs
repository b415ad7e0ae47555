using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

internal static class GroupServiceExtensions
{
    /// <summary>Whether a grown-up who has signed in has a class; null when nobody tells that now.</summary>
    public static async Task<bool?> HasClass(this IGroupService groups, Log log)
    {
        try
        {
            return (await groups.GetGroupsInfo()).Length > 0;
        }
        catch (Exception exception) when (exception is BackendExceptionBase or UnreadableDataException)
        {
            log.Info($"Nobody tells whether there is a class now: {exception.Message}");
            return null;
        }
    }
}
