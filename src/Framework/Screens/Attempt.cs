using System.Runtime.ExceptionServices;
using Pawnhollow.Core;

namespace Pawnhollow.Framework;

/// <summary>
/// Work that the user waits for and may give up. It belongs to no screen: given up, it turns back, or goes on to its end where it is too late
/// for that. So the caller hands its token to all that can still turn back, and to nothing behind that.
/// </summary>
public sealed class Attempt : IDisposable
{
    /// <summary>After so many seconds a user who waits may want to give up.</summary>
    public const double Patience = 5;

    /// <summary>So long it may take to turn back, in seconds. Then its caller does not wait for it any more.</summary>
    private const double TimeToTurnBack = 1;

    private readonly Game game;
    private readonly CancellationTokenSource end = new();
    private readonly Routine work;
    private double givenUpAt = double.PositiveInfinity;
    private ExceptionDispatchInfo? failure;

    internal Attempt(Routines routines, Game game, Func<CancellationToken, Task> work)
    {
        this.game = game;
        this.work = routines.Run(() => TryToDo(work));
    }

    /// <summary>Whether it has not come to its end, in whatever way.</summary>
    public bool IsRunning => work.IsRunning;

    public bool IsGivenUp => end.IsCancellationRequested;

    public void GiveUp()
    {
        if (IsGivenUp || !IsRunning) return;
        givenUpAt = game.Clock.RealTime;
        end.Cancel();
    }

    /// <summary>Who waited for it has gone.</summary>
    public void Dispose() => GiveUp();

    /// <summary>Waits for its end: true when it was done, false when it was given up. A failure is passed on.</summary>
    public async Task<bool> Ended()
    {
        if (IsRunning) await Until(() => !IsRunning || game.Clock.RealTime > givenUpAt + TimeToTurnBack);
        if (IsRunning) game.Log.Info("What was given up could not turn back any more, and goes on behind the game.");
        failure?.Throw();
        return !IsRunning && !work.WasStopped;
    }

    private async Task TryToDo(Func<CancellationToken, Task> work)
    {
        try
        {
            await work(end.Token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            if (!IsGivenUp)
            {
                failure = ExceptionDispatchInfo.Capture(exception);
                return;
            }
            if (exception is ServiceException) game.Log.Info($"What was given up would not have worked: {exception.GetBaseException().Message}");
            else game.Log.Fail(exception, "What was given up");
            throw new OperationCanceledException(exception.Message, exception);
        }
    }
}
