namespace Pawnhollow.Shelf;

/// <summary>Phase of the current transition.</summary>
public enum TransitionState
{
    /// <summary>No transition is running.</summary>
    None = 0,

    Intro = 1,

    /// <summary>The work is running behind the cover.</summary>
    Task = 2,

    Outro = 3,
}
