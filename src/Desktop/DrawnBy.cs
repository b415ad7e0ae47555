namespace Pawnhollow.Desktop;

/// <summary>Who draws the pictures in the window.</summary>
internal enum DrawnBy
{
    /// <summary>The graphics card, or the processor where a program only pretends to be one.</summary>
    Best,
    Card,
    Processor,
}
