using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>The region of an atlas page that one picture fills.</summary>
internal sealed class AtlasRegion(AtlasPage page, SKRect where)
{
    public AtlasPage Page => page;

    public SKRect Bounds => where;

    public bool IsDisposed => page.IsDisposed;

    /// <summary>Releases the region when its picture is no longer needed. Frees the page, unless other pictures share it.</summary>
    public void Release()
    {
        if (page.HasSinglePicture) page.Dispose();
    }
}
