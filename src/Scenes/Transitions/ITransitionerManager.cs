namespace Pawnhollow.Scenes;

/// <summary>Does work under a cover. Who comes while the screen is covered already shares that cover.</summary>
public interface ITransitionerManager
{
    TransitionState State { get; }

    /// <summary>Covers the screen, does the work and uncovers the screen; whatever fails, it is free again in the end.</summary>
    /// <param name="transitioner">The cover.</param>
    /// <param name="task">The work. Its failure is passed on.</param>
    /// <param name="token">Ends the way into the cover, and the work as far as it listens.</param>
    /// <param name="intro">Off, the work begins in the open.</param>
    /// <param name="outro">Off, the cover stays.</param>
    Task Transition(ITransitioner transitioner, Func<CancellationToken, Task> task, CancellationToken token = default,
        bool intro = true, bool outro = true);

    /// <summary>The same, with a new cover of the usual kind.</summary>
    Task Transition(Func<CancellationToken, Task> task, CancellationToken token = default, bool intro = true, bool outro = true);
}
