using System.Runtime.ExceptionServices;
using Pawnhollow.Core;

namespace Pawnhollow.Framework;

/// <summary>
/// An operation that the user waits for and may cancel; it depends on no screen. Cancelling it before <see cref="Commit"/> undoes all of
/// it. After that it always runs to its end and the user can only stop waiting. If it then fails, or the game exits first, the next adult
/// is told.
/// </summary>
/// <example><code>
/// await waiting.Run(async operation =>
/// {
///     var user = await service.GetUser(operation);              // converts to a CancellationToken
///     operation.Commit("late-login");                           // from here on the login can't be undone
///     await SignIn(user);
/// });
/// </code></example>
public sealed class PendingOperation : IDisposable
{
    /// <summary>Seconds after which a waiting user is offered a button to cancel or to stop waiting.</summary>
    public const double Timeout = 5;

    /// <summary>Timeout for cancelling, in seconds. After that, the caller no longer waits for the operation.</summary>
    private const double CancelTimeout = 1;

    private readonly Game game;
    private readonly FailureNotices notices;
    private readonly CancellationTokenSource cancellation = new();
    private readonly Routine work;
    private ExceptionDispatchInfo? failure;
    private (string Text, string Name, string Account)? failureNotice;

    internal PendingOperation(RoutineScope routineScope, Game game, FailureNotices notices, Func<PendingOperation, Task> work)
    {
        (this.game, this.notices) = (game, notices);
        this.work = routineScope.Run(() => RunWork(work));
        // A user who closes the window now believes that the operation is done, so let it finish before the game exits.
        game.FinishBeforeExit(this.work);
    }

    /// <summary>Cancelled when the operation must undo its work. Never cancelled after <see cref="Commit"/>.</summary>
    public CancellationToken Token => cancellation.Token;

    /// <summary>False once the operation has completed, failed or been cancelled.</summary>
    public bool IsRunning => work is null or { IsRunning: true };

    /// <summary>Whether the user has stopped waiting, by cancelling or by leaving the operation to the background.</summary>
    public bool IsAbandoned { get; private set; }

    /// <summary>Whether the operation can't be cancelled any more.</summary>
    public bool IsCommitted { get; private set; }

    public static implicit operator CancellationToken(PendingOperation pendingOperation) => pendingOperation.Token;

    /// <summary>
    /// Marks the point of no return. The operation calls this before its first step that can't be undone; it throws if the operation has
    /// been cancelled already.
    /// </summary>
    /// <param name="failureText">Key of the sentence that tells an adult later that the operation has failed after the user had stopped
    /// waiting. Not needed if it is retried automatically or the failure is visible anyway.</param>
    /// <param name="name">Replaces "{0}" in that sentence.</param>
    public void Commit(string? failureText = null, string name = "")
    {
        if (failureText is not null) failureNotice = (failureText, name, notices.Account());
        if (IsCommitted) return;
        cancellation.Token.ThrowIfCancellationRequested();
        IsCommitted = true;
    }

    /// <summary>Cancels the operation or, if it is committed, leaves it to the background.</summary>
    public void StopWaiting()
    {
        if (IsAbandoned || !IsRunning) return;
        IsAbandoned = true;
        if (IsCommitted) RecordRunning();
        else cancellation.Cancel();
    }

    /// <summary>Called when the code that waited for the operation ends. Does the same as <see cref="StopWaiting"/>.</summary>
    public void Dispose() => StopWaiting();

    /// <summary>
    /// Waits for the end and rethrows the exception of a failed operation. Returns true if it completed, and false if it was cancelled or
    /// goes on in the background.
    /// </summary>
    public async Task<bool> Ended()
    {
        if (IsRunning) await Until(() => !IsRunning || IsAbandoned);
        if (IsRunning && !IsCommitted) await Until(() => !IsRunning, CancelTimeout);
        if (IsRunning)
            game.Log.Info(IsCommitted
                ? "The user stopped waiting; the operation continues in the background."
                : "The cancelled operation has not stopped yet.");
        failure?.Throw();
        return !IsRunning && !work.WasStopped;
    }

    /// <summary>
    /// Records that the operation still runs while nobody waits for it. If the game exits before it ends, the next adult is told that it
    /// has failed.
    /// </summary>
    private void RecordRunning()
    {
        if (IsCommitted && failureNotice is var (text, name, account)) notices.AddRunning(text, name, account);
    }

    private async Task RunWork(Func<PendingOperation, Task> work)
    {
        game.Quitting += RecordRunning;
        try
        {
            await work(this);
            // An earlier attempt may have left a notice of its failure, which is out of date now.
            if (failureNotice is var (text, name, account)) notices.Forget(text, name, account);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            if (!IsAbandoned)
            {
                failure = ExceptionDispatchInfo.Capture(exception);
                return;
            }
            if (exception is ServiceException)
                game.Log.Info($"The operation failed after the user had stopped waiting: {exception.GetBaseException().Message}");
            else game.Log.Error(exception, "The operation failed after the user had stopped waiting");
            if (IsCommitted && failureNotice is var (text, name, account)) notices.Add(text, name, account);
            throw new OperationCanceledException(exception.Message, exception);
        }
        finally
        {
            game.Quitting -= RecordRunning;
        }
    }
}
