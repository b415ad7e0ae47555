namespace Pawnhollow.Desktop;

/// <summary>Who draws the pictures in the window.</summary>
internal enum RendererOption
{
    /// <summary>The graphics card, or the processor where a program only pretends to be one.</summary>
    Auto,
    Gpu,
    Software,
}
