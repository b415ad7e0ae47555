using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>The part of a page that one picture fills.</summary>
internal sealed class AtlasRegion(AtlasPage page, SKRect where)
{
    public AtlasPage Page => page;

    public SKRect Where => where;

    public bool IsGone => page.IsGone;

    /// <summary>The picture is no longer needed. A page on which others lie stays.</summary>
    public void Leave()
    {
        if (page.IsForOne) page.Dispose();
    }
}
