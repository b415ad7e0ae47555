using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Finds out whether users have a class, and adds profiles to classes.</summary>
public sealed class ClassJoiner(IProfileManager children, IGroupService groups, LoginToken token, Game game)
{
    /// <summary>Returns whether the signed-in user has a class, or null if the request fails.</summary>
    public async Task<bool?> HasClass(CancellationToken cancellation = default)
    {
        try
        {
            return (await token.Ask(() => groups.GetGroupsInfo(cancellation), cancellation)).Count > 0;
        }
        catch (ServiceException exception)
        {
            game.Log.Info($"Could not find out whether the user has a class: {exception.Message}");
            return null;
        }
    }

    /// <summary>Returns whether the school says within this number of seconds that the signed-in pupil has no class.</summary>
    public async Task<bool> NeedsClass(double timeout)
    {
        using var cancellation = new CancellationTokenSource(TimeSpan.FromSeconds(timeout), game.Calendar);
        try
        {
            return await HasClass(cancellation.Token) == false;
        }
        catch (OperationCanceledException) when (cancellation.IsCancellationRequested)
        {
            return false;
        }
    }

    /// <summary>
    /// Adds a profile to a class. This can't be cancelled. If it fails after the user has stopped waiting, the next adult is told.
    /// </summary>
    /// <param name="child">The profile. Its classes are updated afterwards.</param>
    /// <param name="code">Code of the class.</param>
    /// <param name="own">The class, if an adult adds the profile to it; null if a pupil joins by the code.</param>
    /// <param name="pendingOperation">The operation that the user waits for.</param>
    public async Task Join(IProfile child, string code, GroupInfo? own, PendingOperation pendingOperation)
    {
        pendingOperation.Commit("late-class", child.Nickname);
        var joined = await token.Ask(() => own is null ? groups.JoinGroup(code) : groups.AddStudentToGroup(child.Id, own.Id));
        // The profile may have left this device meanwhile.
        if (children.Get(child.Id) is not { } listed) return;
        listed.Groups = [.. listed.Groups.Where(group => group.Id != joined.Id), joined with { Profiles = [] }];
        children.Update(listed);
    }
}
