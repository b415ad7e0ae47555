namespace Pawnhollow.Scenes;

/// <summary>Where the transition that runs has got to.</summary>
public enum TransitionState
{
    /// <summary>None runs.</summary>
    None = 0,

    Intro = 1,

    /// <summary>The work is being done under the cover.</summary>
    Task = 2,

    Outro = 3,
}
