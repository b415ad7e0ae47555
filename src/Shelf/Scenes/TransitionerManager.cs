/*
 * Runs work behind a screen cover and lets overlapping calls share one cover. The first call takes
 * State from None through Intro and Task to Outro and back. Calls made during Intro or Task run
 * their work at once and only raise joinedCount, which the first call waits on before its outro.
 */
namespace Pawnhollow.Shelf;

/// <inheritdoc/>
public sealed class TransitionerManager(Func<ITransitioner> transitionerFactory, RoutineScope routineScope) : ITransitionerManager
{
    private int joinedCount;

    public TransitionState State { get; private set; }

    public Task Transition(Func<CancellationToken, Task> task, CancellationToken token = default, bool intro = true, bool outro = true) =>
        Transition(transitionerFactory(), task, token, intro, outro);

    /// <remarks>The work runs on this object, so the screen is uncovered even if the caller is destroyed with its scene.</remarks>
    public Task Transition(ITransitioner transitioner, Func<CancellationToken, Task> task, CancellationToken token = default,
        bool intro = true, bool outro = true) => routineScope.Run(async () =>
    {
        // A leaving cover can't be joined, so the call waits, then covers the screen itself, or
        // joins if another waiter got there first.
        if (State == TransitionState.Outro)
        {
            (intro, outro) = (true, true);
            await Until(() => State != TransitionState.Outro, token);
        }
        if (State == TransitionState.None) await RunWithCover(transitioner, task, token, intro, outro);
        else await RunInExistingCover(task, token);
    }).AsTask();

    private async Task RunWithCover(ITransitioner transitioner, Func<CancellationToken, Task> task, CancellationToken token, bool intro, bool outro)
    {
        // Stays true if the intro or the work throws, so a failure uncovers the screen even when
        // outro is false.
        var mustUncover = true;
        try
        {
            if (intro)
            {
                State = TransitionState.Intro;
                await transitioner.Intro(token);
            }
            State = TransitionState.Task;
            await task(token);
            mustUncover = outro;
        }
        finally
        {
            await Finish(transitioner, mustUncover);
        }
    }

    private async Task Finish(ITransitioner transitioner, bool mustUncover)
    {
        try
        {
            // State is not yet Outro here, so further calls can still join and prolong the wait.
            if (joinedCount > 0) await Until(() => joinedCount == 0);
            State = TransitionState.Outro;
            if (mustUncover) await transitioner.Outro();
        }
        catch
        {
            transitioner.Dispose();
            throw;
        }
        finally
        {
            // Reset even after a failed outro; otherwise later calls would wait for its end
            // forever.
            State = TransitionState.None;
        }
    }

    /// <summary>Runs work behind the existing cover, which stays until this work is done too.</summary>
    private async Task RunInExistingCover(Func<CancellationToken, Task> task, CancellationToken token)
    {
        joinedCount++;
        try
        {
            await task(token);
        }
        finally
        {
            // Also counts down when the work fails, or the cover would never leave.
            joinedCount--;
        }
    }
}
