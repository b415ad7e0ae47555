/*
 * Runs work under a shared cover, with State deciding each caller's part. A caller that finds None
 * leads: Lead covers the screen and does the work, then Leave uncovers it. One that comes during
 * Intro or Task only joins, and guests makes Leave wait for it.
 */
namespace Pawnhollow.Scenes;

/// <inheritdoc/>
public sealed class TransitionerManager(Func<ITransitioner> transitionerFactory, RoutineScope routineScope) : ITransitionerManager
{
    private int guests;

    public TransitionState State { get; private set; }

    public Task Transition(Func<CancellationToken, Task> task, CancellationToken token = default, bool intro = true, bool outro = true) =>
        Transition(transitionerFactory(), task, token, intro, outro);

    /// <remarks>The work belongs to the manager, so the cover also goes when the one who asked for it has gone with its scene.</remarks>
    public Task Transition(ITransitioner transitioner, Func<CancellationToken, Task> task, CancellationToken token = default,
        bool intro = true, bool outro = true) => routineScope.Run(async () =>
    {
        if (State == TransitionState.Outro)
        {
            (intro, outro) = (true, true);
            // The first caller to resume leads and sets State to Intro, so others that waited here
            // join it. That is why State is read again below.
            await Until(() => State != TransitionState.Outro, token);
        }
        if (State == TransitionState.None) await Lead(transitioner, task, token, intro, outro);
        else await Join(task, token);
    }).AsTask();

    private async Task Lead(ITransitioner transitioner, Func<CancellationToken, Task> task, CancellationToken token, bool intro, bool outro)
    {
        // Stays true when the intro or the work throws, so a failure uncovers the screen even with
        // outro off.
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
            await Leave(transitioner, mustUncover);
        }
    }

    private async Task Leave(ITransitioner transitioner, bool mustUncover)
    {
        try
        {
            // Takes no token, so cancelling the leader does not uncover the screen while guests
            // still work.
            if (guests > 0) await Until(() => guests == 0);
            State = TransitionState.Outro;
            if (mustUncover) await transitioner.Outro();
        }
        catch
        {
            // An outro that fails may leave its cover up, so the cover is removed directly before
            // the exception goes on.
            transitioner.Dispose();
            throw;
        }
        finally
        {
            State = TransitionState.None;
        }
    }

    /// <summary>Begins at once, under whatever covers the screen; it is not uncovered before this is done too.</summary>
    private async Task Join(Func<CancellationToken, Task> task, CancellationToken token)
    {
        guests++;
        try
        {
            await task(token);
        }
        finally
        {
            guests--;
        }
    }
}
