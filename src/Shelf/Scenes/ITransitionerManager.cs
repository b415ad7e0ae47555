namespace Pawnhollow.Shelf;

/// <summary>Runs work behind a cover. Work that is started while the screen is already covered shares that cover.</summary>
public interface ITransitionerManager
{
    TransitionState State { get; }

    /// <summary>Covers the screen, runs the work and uncovers the screen, even if the work fails.</summary>
    /// <param name="transitioner">The cover.</param>
    /// <param name="task">The work. Its exception is rethrown.</param>
    /// <param name="token">Cancels the intro, and the work if it observes the token.</param>
    /// <param name="intro">If false, the work starts without covering the screen first.</param>
    /// <param name="outro">If false, the screen stays covered after successful work.</param>
    Task Transition(ITransitioner transitioner, Func<CancellationToken, Task> task, CancellationToken token = default,
        bool intro = true, bool outro = true);

    /// <summary>Like the other overload, with the default cover.</summary>
    Task Transition(Func<CancellationToken, Task> task, CancellationToken token = default, bool intro = true, bool outro = true);
}
