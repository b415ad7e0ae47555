using SkiaSharp;

namespace Pawnhollow.Engine;

internal static class GpuExtensions
{
    /// <summary>
    /// The GPU context that paints this canvas, or that will paint the frame recorded by a display list. Null for software rendering.
    /// </summary>
    public static GRRecordingContext? GetGpu(this SKCanvas canvas) => canvas is DisplayList displayList ? displayList.Gpu : canvas.Context;

    /// <summary>
    /// Waits until the GPU has finished all its work. Call this before and after painting a texture that is used in many frames. Otherwise
    /// a driver that emulates a GPU in software ties the texture to whatever else was painted in the same batch, and stalls each time it is
    /// read.
    /// </summary>
    public static void Finish(this GRRecordingContext gpu) => (gpu as GRContext)?.Flush(true, true);
}
