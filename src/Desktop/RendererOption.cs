namespace Pawnhollow.Desktop;

/// <summary>Selects how the window is drawn.</summary>
internal enum RendererOption
{
    /// <summary>The GPU if there is one. The CPU if not, or if the driver is only a software renderer.</summary>
    Auto,
    Gpu,
    Software,
}
