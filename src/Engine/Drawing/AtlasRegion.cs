using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>The region of an atlas page that one picture fills.</summary>
internal sealed class AtlasRegion(AtlasPage page, SKRect where)
{
    public AtlasPage Page => page;

    public SKRect Where => where;

    public bool IsGone => page.IsGone;

    /// <summary>Must be called when the picture is no longer needed. Frees the page, unless it is shared with other pictures.</summary>
    public void Leave()
    {
        if (page.IsForOne) page.Dispose();
    }
}
