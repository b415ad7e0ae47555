using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Lets children join classes. When nobody waits for that any more, the school is asked until it has answered, also after the next start.
/// </summary>
public sealed class ClassJoiner(IProfileManager children, IGroupService groups, Lazy<LoginToken> token, LoginAccessController login, Screens screens,
    Game game, RoutineScope routineScope) : IStartable
{
    private Outbox<PendingClassJoin> outbox = null!;

    private string Account => login.CurrentUser?.Id ?? "";

    public void Start()
    {
        outbox = new Outbox<PendingClassJoin>("awaitedClasses.json", Join, game, routineScope, one => one.Account == Account);
        outbox.Refused += ReportFailure;
    }

    /// <summary>Asks the school to take a child in. From then on nobody can turn back. Whoever waits hears why it does not.</summary>
    /// <param name="child">Knows of its class afterwards.</param>
    /// <param name="code">That of the class.</param>
    /// <param name="own">The class itself, for a grown-up who has it among his own.</param>
    /// <param name="pendingOperation">In which it is waited for.</param>
    public Task Join(IProfile child, string code, GroupInfo? own, PendingOperation pendingOperation)
    {
        pendingOperation.Commit();
        return outbox.Deliver(new PendingClassJoin { Account = Account, Child = child.Id, Name = child.Nickname, Code = code, Class = own?.Id ?? "" }, pendingOperation);
    }

    /// <summary>Tells the grown-up who is signed in, as soon as he is back, that a child is not in the class that he wanted.</summary>
    public void ReportFailure(IProfile child) => screens.News.Add("late-class", child.Nickname, Account);

    /// <summary>Asks again for those for whom nobody waits any more.</summary>
    public void Retry() => outbox.Send();

    /// <summary>The same for a user who is about to leave. Fails when the school does not answer.</summary>
    public Task Flush(CancellationToken token) => outbox.Flush(token);

    private async Task Join(PendingClassJoin wish)
    {
        try
        {
            Note(wish, await token.Value.Ask(() => wish.Class.Length > 0 ? groups.AddStudentToGroup(wish.Child, wish.Class) : groups.JoinGroup(wish.Code)));
        }
        catch (BackendException exception) when (!outbox.IsAwaited(wish) && ServiceFaults.Of(exception) == ServiceFault.Refused)
        {
            // There is no such class any more, for example. Tomorrow the answer is the same.
            ReportFailure(wish);
        }
    }

    /// <summary>The class may have got another name or code since. The child may have left this computer.</summary>
    private void Note(PendingClassJoin wish, GroupInfo joined)
    {
        if (children.Get(wish.Child) is not { } child) return;
        child.Groups = [.. child.Groups.Where(group => group.Id != joined.Id), joined with { Profiles = [] }];
        children.Update(child);
    }

    private void ReportFailure(PendingClassJoin wish) => screens.News.Add("late-class", wish.Name, wish.Account);
}
