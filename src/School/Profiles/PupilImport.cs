using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Brings pupils of a teacher's classes to this device, with all that they have elsewhere. A teacher who does not wait finds them here later, also
/// when the game ends before they have come.
/// </summary>
public sealed class PupilImport(IProfileManager children, ISyncProfileManager sync, LoginAccessController login, PupilRoster pupils, Screens screens, Game game,
    RoutineScope routineScope) : IStartable
{
    /// <summary>So many are on their way at the same time.</summary>
    private const int Together = 8;

    private Outbox<PendingImport> outbox = null!;

    /// <summary>Others are on their way than before.</summary>
    public event Action? Changed;

    /// <summary>Whom the teacher has asked for, and does not wait for any more. By name.</summary>
    internal IReadOnlyList<PendingPupil> Pending => [.. outbox.Waiting.Where(one => one.Account == Account && !outbox.IsAwaited(one))
        .SelectMany(one => one.Pupils).Where(pupil => children.Get(pupil.Id) is null).DistinctBy(pupil => pupil.Id)
        .OrderBy(pupil => pupil.Name, StringComparer.CurrentCulture)];

    /// <summary>Whether any of them is fetched just now.</summary>
    public bool IsBringing => outbox.IsSending;

    private string Account => login.CurrentUser?.Id ?? "";

    public void Start()
    {
        outbox = new Outbox<PendingImport>("awaitedPupils.json", BringAll, game, routineScope, one => one.Account == Account && children.Count < children.Capacity);
        outbox.Changed += () => Changed.Raise();
        login.CurrentUserChanged += _ => outbox.Send();
        outbox.Send();
    }

    /// <summary>
    /// Whatever happens to one pupil, the others still come. The answer names by their keys the troubles that there were, each once. From the
    /// first who is here the others follow, whether their teacher waits for them or not.
    /// </summary>
    /// <param name="wanted">In the order in which they set out.</param>
    /// <param name="arrived">Hears how many are here.</param>
    /// <param name="pendingOperation">In which their teacher waits.</param>
    public async Task<IReadOnlyCollection<string>> Import(IEnumerable<UserStudentInfo> wanted, Action<int> arrived, PendingOperation pendingOperation)
    {
        var wish = new PendingImport
        {
            Account = Account,
            Pupils = [.. wanted.Select(pupil => new PendingPupil { Id = pupil.Id, Name = pupil.UserName })],
            PendingOperation = pendingOperation,
            Arrived = arrived,
        };
        try
        {
            await outbox.Deliver(wish, pendingOperation);
        }
        catch (SynchronizationException)
        {
            // Their teacher hears what stood in the way.
        }
        return wish.Troubles;
    }

    /// <summary>Tries again to bring those who have not come.</summary>
    public void Retry() => outbox.Send();

    /// <summary>The teacher does not want a pupil any more. One who is about to arrive turns back.</summary>
    public void Forget(string id) => outbox.Change(wish => wish.Pupils.Exists(pupil => pupil.Id == id), wish =>
    {
        wish.Pupils.FindAll(pupil => pupil.Id == id).ForEach(pupil => pupil.End.Cancel());
        wish.Pupils.RemoveAll(pupil => pupil.Id == id);
    });

    /// <summary>A teacher takes leave, and all pupils with him. Who is still on the way does not come alone.</summary>
    public void Forget() => outbox.Forget(one => one.Account == Account);

    /// <summary>
    /// Fails when somebody has not come who may come later. Behind the game one goes ahead, each time another, and finds out whether anybody
    /// answers.
    /// </summary>
    private async Task BringAll(PendingImport wish)
    {
        var (waiting, count) = (new Queue<PendingPupil>(wish.Pupils), 0);
        wish.Arrived?.Invoke(count);
        if (outbox.IsAwaited(wish) || (waiting.Count > 0 && await BringNext())) await All(Enumerable.Range(0, Together).Select(_ => BringOneByOne()).ToArray());
        if (wish.Pupils.Count > 0) throw new SynchronizationException(SynchronizationState.Faulted);

        async Task BringOneByOne()
        {
            while (waiting.Count > 0) await BringNext();
        }

        async Task<bool> BringNext()
        {
            var pupil = waiting.Dequeue();
            if (!wish.Pupils.Contains(pupil)) return true;
            if (children.Get(pupil.Id) is null && await Add(pupil, wish) is { } failure)
            {
                wish.Troubles.Add(LoginDialogs.MessageOf(failure));
                if (outbox.IsAwaited(wish) || ServiceFaults.Of(failure) != ServiceFault.Refused)
                {
                    if (wish.Pupils.Remove(pupil)) wish.Pupils.Add(pupil);
                    return false;
                }
                // It has left the class, for example. Tomorrow the answer is the same.
                screens.News.Add("late-pupils", account: wish.Account);
            }
            else
            {
                wish.PendingOperation?.Commit();
                if (outbox.IsAwaited(wish)) wish.Arrived?.Invoke(++count);
            }
            outbox.Change(one => one == wish, one => one.Pupils.Remove(pupil));
            return true;
        }
    }

    /// <summary>What stood in the way; null when nothing did, or the pupil is not wanted any more.</summary>
    private async Task<Exception?> Add(PendingPupil pupil, PendingImport wish)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(pupil.End.Token, wish.PendingOperation?.Token ?? default);
        var token = end.Token;
        var profile = pupils.Claim(pupil.Id, pupil.Name, wish.Account);
        profile.GiveFace(game.Random);
        try
        {
            await sync.SynchronizedAdd(profile, token);
            // Who has signed in before without choosing a face has none in the cloud either.
            if (profile.GiveFace(game.Random)) await sync.SynchronizedUpdate(profile, token);
            return null;
        }
        catch (OperationCanceledException) when (pupil.End.IsCancellationRequested)
        {
            return null;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException && !token.IsCancellationRequested)
        {
            game.Log.Info($"The pupil {pupil.Id} could not be brought in: {exception.GetBaseException().Message}");
            return exception;
        }
    }
}
