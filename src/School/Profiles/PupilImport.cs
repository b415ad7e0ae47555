using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Imports pupils of a teacher's classes to this device, with their data from the cloud. Pending pupils are kept in an outbox: they still
/// arrive if the teacher stops waiting or the game ends.
/// </summary>
public sealed class PupilImport(IProfileManager children, ISyncProfileManager sync, LoginAccessController login, LoginAccessMode mode, PupilRoster pupils,
    Screens screens, Game game, RoutineScope routineScope) : IStartable
{
    private const int MaxParallelImports = 8;

    private Outbox<PendingImport> outbox = null!;

    /// <summary>
    /// Raised when <see cref="Pending"/> may have changed, but not for every change of <see cref="IsImporting"/>: check that in each frame.
    /// </summary>
    public event Action? Changed;

    /// <summary>Pupils that the signed-in teacher has asked for and no longer waits for, sorted by name.</summary>
    internal IReadOnlyList<PendingPupil> Pending => [.. outbox.Waiting.Where(one => one.Account == Account && !outbox.IsAwaited(one))
        .SelectMany(one => one.Pupils).Where(pupil => children.Get(pupil.Id) is null).DistinctBy(pupil => pupil.Id)
        .OrderBy(pupil => pupil.Name, StringComparer.CurrentCulture)];

    /// <summary>Whether any pupil is being fetched now.</summary>
    public bool IsImporting => outbox.IsSending;

    private string Account => login.CurrentUser?.Id ?? "";

    public void Start()
    {
        // Without services, each pupil would arrive at once, but without its progress.
        outbox = new Outbox<PendingImport>("awaitedPupils.json", ImportAll, game, routineScope, one => one.Account == Account
            && pupils.FreePlaces > 0 && !mode.IsOffline);
        outbox.Changed += () => Changed.Raise();
        login.CurrentUserChanged += _ => outbox.Send();
        outbox.Send();
    }

    /// <summary>
    /// Imports pupils; if one fails, the others continue. Returns the distinct text keys of the errors. Once the first pupil has arrived,
    /// the import can't be cancelled: it continues in the background if the teacher stops waiting.
    /// </summary>
    /// <param name="wanted">The pupils, in the order in which they are fetched.</param>
    /// <param name="arrived">Receives the number of pupils that have arrived, starting with 0.</param>
    /// <param name="pendingOperation">The operation that the teacher waits for.</param>
    public async Task<IReadOnlyCollection<string>> Import(IEnumerable<UserStudentInfo> wanted, Action<int> arrived, PendingOperation pendingOperation)
    {
        var request = new PendingImport
        {
            Account = Account,
            Pupils = [.. wanted.Select(pupil => new PendingPupil { Id = pupil.Id, Name = pupil.UserName })],
            PendingOperation = pendingOperation,
            Arrived = arrived,
        };
        try
        {
            await outbox.Deliver(request, pendingOperation);
        }
        catch (SynchronizationException)
        {
            // Don't rethrow: the caller shows the returned errors.
        }
        return request.Errors;
    }

    /// <summary>Retries the pending imports in the background.</summary>
    public void Retry() => outbox.Send();

    /// <summary>Removes a pupil from all pending imports and cancels its download.</summary>
    public void Forget(string id) => outbox.Change(request => request.Pupils.Exists(pupil => pupil.Id == id), request =>
    {
        request.Pupils.FindAll(pupil => pupil.Id == id).ForEach(pupil => pupil.End.Cancel());
        request.Pupils.RemoveAll(pupil => pupil.Id == id);
    });

    /// <summary>
    /// Drops all pending imports of the signed-in teacher, after a logout has removed all pupils. A forced logout keeps them, and they continue
    /// when the teacher signs in again.
    /// </summary>
    public void Forget() => outbox.Forget(one => one.Account == Account);

    /// <summary>
    /// Fetches several pupils in parallel. Throws if some are left to retry. In the background it first tries a single pupil, each time
    /// another one, to find out whether the service answers.
    /// </summary>
    private async Task ImportAll(PendingImport request)
    {
        var (waiting, count) = (new Queue<PendingPupil>(request.Pupils), 0);
        request.Arrived?.Invoke(count);
        children.MakeRoomFor(children.Count + Math.Min(waiting.Count, pupils.FreePlaces));
        if (outbox.IsAwaited(request) || (waiting.Count > 0 && await ImportNext()))
            await All(Enumerable.Range(0, MaxParallelImports).Select(_ => ImportRemaining()).ToArray());
        if (request.Pupils.Count > 0) throw new SynchronizationException(SynchronizationState.Faulted);

        async Task ImportRemaining()
        {
            while (waiting.Count > 0) await ImportNext();
        }

        async Task<bool> ImportNext()
        {
            var pupil = waiting.Dequeue();
            if (!request.Pupils.Contains(pupil)) return true;
            // Another user may have no access to this pupil. The import continues when its teacher signs in again.
            if (request.Account != Account) return false;
            if (children.Get(pupil.Id) is null && await Add(pupil, request) is { } failure)
            {
                request.Errors.Add(LoginDialogs.MessageOf(failure));
                if (outbox.IsAwaited(request) || request.Account != Account || ServiceFaults.Of(failure) != ServiceFault.Refused)
                {
                    if (request.Pupils.Remove(pupil)) request.Pupils.Add(pupil);
                    return false;
                }
                // Refused for good, for example because the pupil has left the class: don't retry, add a notice for the teacher.
                screens.Notices.Add("late-pupils", account: request.Account);
            }
            else
            {
                request.PendingOperation?.Commit();
                if (outbox.IsAwaited(request)) request.Arrived?.Invoke(++count);
            }
            outbox.Change(one => one == request, one => one.Pupils.Remove(pupil));
            return true;
        }
    }

    /// <summary>Adds a pupil to this device. Returns the error, or null if it was added or is no longer wanted.</summary>
    private async Task<Exception?> Add(PendingPupil pupil, PendingImport request)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(pupil.End.Token, request.PendingOperation?.Token ?? default);
        var token = end.Token;
        var profile = pupils.Claim(pupil.Id, pupil.Name, request.Account);
        profile.EnsureAvatar(game.Random);
        try
        {
            await sync.SynchronizedAdd(profile, token);
            // The sync may have removed the avatar: a pupil that signed in elsewhere without choosing one has none in the cloud.
            if (profile.EnsureAvatar(game.Random)) await sync.SynchronizedUpdate(profile, token);
            return null;
        }
        catch (OperationCanceledException) when (pupil.End.IsCancellationRequested)
        {
            return null;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException && !token.IsCancellationRequested)
        {
            game.Log.Info($"The pupil {pupil.Id} could not be imported: {exception.GetBaseException().Message}");
            return exception;
        }
    }
}
