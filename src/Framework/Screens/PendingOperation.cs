using System.Runtime.ExceptionServices;
using Pawnhollow.Core;

namespace Pawnhollow.Framework;

/// <summary>
/// Work that the user waits for and may give up. It belongs to no screen. Until it says <see cref="Commit"/>, it turns back wholly when it is
/// given up. From then on it goes on to its end, and the user can only leave it alone: it is no longer offered to cancel it. Should it fail then,
/// or the game end before it, the next grown-up is told.
/// </summary>
/// <example><code>
/// await waiting.For(async attempt =>
/// {
///     var user = await service.GetUser(attempt);                // it can be handed on as a token
///     attempt.Commit("late-login");                             // half a login would be none, so it can't be taken back
///     await SignIn(user);
/// });
/// </code></example>
public sealed class PendingOperation : IDisposable
{
    /// <summary>After so many seconds a user who waits may want to give up.</summary>
    public const double Timeout = 5;

    /// <summary>So long it may take to turn back, in seconds. Then its caller does not wait for it any more.</summary>
    private const double TimeToTurnBack = 1;

    private readonly Game game;
    private readonly FailureNotices notices;
    private readonly CancellationTokenSource end = new();
    private readonly Routine work;
    private ExceptionDispatchInfo? failure;
    private (string Text, string Name, string Account)? sorry;

    internal PendingOperation(RoutineScope routineScope, Game game, FailureNotices notices, Func<PendingOperation, Task> work)
    {
        (this.game, this.notices) = (game, notices);
        this.work = routineScope.Run(() => TryToDo(work));
        // Who closes the window just then takes it for done.
        game.FinishBeforeExit(this.work);
    }

    /// <summary>The user does not wait any longer, though it goes on to its end.</summary>
    public event Action? Abandoned;

    /// <summary>Cancelled when it has to turn back, and never later than that.</summary>
    public CancellationToken Token => end.Token;

    /// <summary>Whether it has not come to its end, in whatever way.</summary>
    public bool IsRunning => work is null or { IsRunning: true };

    /// <summary>Whether the user does not wait any longer.</summary>
    public bool IsAbandoned { get; private set; }

    /// <summary>Whether it goes on to its end in any case.</summary>
    public bool IsCommitted { get; private set; }

    public static implicit operator CancellationToken(PendingOperation pendingOperation) => pendingOperation.Token;

    /// <summary>The work says before its first step that can't be taken back. It goes no further when it has been given up before.</summary>
    /// <param name="sorry">
    /// The key of the sentence that a grown-up hears later when nobody waits any more and it fails. What is tried again by itself, or is seen
    /// anyway, needs none.
    /// </param>
    /// <param name="name">Takes the place of "{0}" in it.</param>
    /// <param name="account">Who hears it: whoever is signed in now, unless it is said. Empty for everybody.</param>
    public void Commit(string? sorry = null, string name = "", string? account = null)
    {
        if (sorry is not null) this.sorry = (sorry, name, account ?? notices.Account());
        if (IsCommitted) return;
        end.Token.ThrowIfCancellationRequested();
        IsCommitted = true;
    }

    public void StopWaiting()
    {
        if (IsAbandoned || !IsRunning) return;
        IsAbandoned = true;
        if (!IsCommitted)
        {
            end.Cancel();
            return;
        }
        Expect();
        Abandoned.Raise();
    }

    /// <summary>Who waited for it has gone.</summary>
    public void Dispose() => StopWaiting();

    /// <summary>
    /// Waits for its end: true when it was done. False when it was given up, and has turned back or goes on by itself. A failure is passed on.
    /// </summary>
    public async Task<bool> Ended()
    {
        if (IsRunning) await Until(() => !IsRunning || IsAbandoned);
        if (IsRunning && !IsCommitted) await Until(() => !IsRunning, TimeToTurnBack);
        if (IsRunning) game.Log.Info(IsCommitted ? "The user has left work that goes on to its end." : "What was given up takes its time to turn back.");
        failure?.Throw();
        return !IsRunning && !work.WasStopped;
    }

    /// <summary>Who does not wait for the end has to hear of it when it does not come, also who has just closed the window.</summary>
    private void Expect()
    {
        if (IsCommitted && sorry is var (text, name, account)) notices.Expect(text, name, account);
    }

    private async Task TryToDo(Func<PendingOperation, Task> work)
    {
        game.Quitting += Expect;
        try
        {
            await work(this);
            // An earlier try may have failed when nobody waited for it.
            if (sorry is var (text, name, account)) notices.Forget(text, name, account);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            if (!IsAbandoned)
            {
                failure = ExceptionDispatchInfo.Capture(exception);
                return;
            }
            if (exception is ServiceException) game.Log.Info($"What was given up has not worked: {exception.GetBaseException().Message}");
            else game.Log.Error(exception, "What was given up");
            if (IsCommitted && sorry is var (late, who, whose)) notices.Add(late, who, whose);
            throw new OperationCanceledException(exception.Message, exception);
        }
        finally
        {
            game.Quitting -= Expect;
        }
    }
}
