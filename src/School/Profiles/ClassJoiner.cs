using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Finds out whether users have a class, and adds profiles to classes. If the user no longer waits for that, the request is repeated until
/// the school has answered, also after a restart.
/// </summary>
public sealed class ClassJoiner(IProfileManager children, IGroupService groups, Lazy<LoginToken> token, LoginAccessController login, Screens screens,
    Game game, RoutineScope routineScope) : IStartable
{
    private const string FailureNotice = "late-class";

    private Outbox<PendingClassJoin> outbox = null!;

    private string Account => login.CurrentUser?.Id ?? "";

    public void Start()
    {
        outbox = new Outbox<PendingClassJoin>("awaitedClasses.json", Join, game, routineScope, one => one.Account == Account);
        outbox.Refused += ReportFailure;
    }

    /// <summary>Returns whether the signed-in user has a class, or null if the request fails.</summary>
    public async Task<bool?> HasClass(CancellationToken cancellation = default)
    {
        try
        {
            return (await token.Value.Ask(() => groups.GetGroupsInfo(cancellation), cancellation)).Count > 0;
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
            // Send a pending class code first, so that the pupil does not have to enter it twice.
            if (outbox.Waiting.Any(request => request.Account == Account)) await outbox.Flush(cancellation.Token);
            return await HasClass(cancellation.Token) == false;
        }
        catch (UnsentException)
        {
            return false;
        }
        catch (OperationCanceledException) when (cancellation.IsCancellationRequested)
        {
            return false;
        }
    }

    /// <summary>Adds a profile to a class. This can't be cancelled. Throws if it fails while the user still waits.</summary>
    /// <param name="child">The profile. Its classes are updated afterwards.</param>
    /// <param name="code">Code of the class.</param>
    /// <param name="own">The class, if an adult adds the profile to it; null if a pupil joins by the code.</param>
    /// <param name="pendingOperation">The operation that the user waits for.</param>
    public Task Join(IProfile child, string code, GroupInfo? own, PendingOperation pendingOperation)
    {
        pendingOperation.Commit();
        return outbox.Deliver(new PendingClassJoin { Account = Account, Child = child.Id, Name = child.Nickname, Code = code, Class = own?.Id ?? "" },
            pendingOperation);
    }

    /// <summary>Adds a notice for the signed-in user that the profile did not join the class.</summary>
    public void ReportFailure(IProfile child) => screens.Notices.Add(FailureNotice, child.Nickname, Account);

    /// <summary>Whether the school has refused a class code of a pupil that no longer waited for the answer.</summary>
    public bool HasRefusedCode(IProfile pupil) => screens.Notices.Has(FailureNotice, pupil.Id);

    /// <summary>Deletes the notice about a refused code. Call this after the pupil was asked for its class again.</summary>
    public void ForgetRefusedCode(IProfile pupil) => screens.Notices.Forget(FailureNotice, account: pupil.Id);

    /// <summary>Retries the pending requests in the background.</summary>
    public void Retry() => outbox.Send();

    /// <summary>Sends all pending requests before the user signs out. Throws if the school does not answer.</summary>
    public Task Flush(CancellationToken token) => outbox.Flush(token);

    private async Task Join(PendingClassJoin request)
    {
        try
        {
            StoreClass(request, await token.Value.Ask(() =>
                request.Class.Length > 0 ? groups.AddStudentToGroup(request.Child, request.Class) : groups.JoinGroup(request.Code)));
            // The pupil has entered a valid code since an earlier one was refused, so don't ask again.
            if (request.Class.Length == 0) screens.Notices.Forget(FailureNotice, account: request.Account);
        }
        catch (BackendException exception) when (!outbox.IsAwaited(request) && ServiceFaults.Of(exception) == ServiceFault.Refused)
        {
            // Refused for good, for example because the class was deleted: don't retry, add a notice.
            ReportFailure(request);
        }
    }

    /// <summary>
    /// Stores the class in the profile, in place of an older version with another name or code. Does nothing if the profile has left this
    /// device.
    /// </summary>
    private void StoreClass(PendingClassJoin request, GroupInfo joined)
    {
        if (children.Get(request.Child) is not { } child) return;
        child.Groups = [.. child.Groups.Where(group => group.Id != joined.Id), joined with { Profiles = [] }];
        children.Update(child);
    }

    private void ReportFailure(PendingClassJoin request) => screens.Notices.Add(FailureNotice, request.Name, request.Account);
}
