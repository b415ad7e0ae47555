using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Keeps the pixels of many pictures together on few large ones on the graphics card. A card draws hundreds of pictures from
/// one sheet at once, but stops for a moment whenever it has to look at another.
/// </summary>
internal sealed class Sheet(GRRecordingContext card) : IDisposable
{
    private const int Side = 2048;
    private const int Largest = 512;
    private const int MostPages = 6;

    /// <summary>Empty pixels between two pictures, so that none shines through at the edge of another.</summary>
    private const int Gap = 2;

    private readonly Dictionary<SKImage, Place> places = new(ReferenceEqualityComparer.Instance);
    private readonly List<Page> pages = [];

    public bool IsOn(GRRecordingContext other) => card.Handle == other.Handle;

    /// <summary>To be called between two frames.</summary>
    public void Sweep()
    {
        // Much of it belongs to sizes that nobody sees any more. What is still needed comes back by itself.
        if (pages.Count >= MostPages) Clear();
    }

    /// <summary>The picture on which this one lies now, and where.</summary>
    public SKImage Find(SKImage image, out SKRect where)
    {
        if (!places.TryGetValue(image, out var place))
        {
            if (image.Width > Largest || image.Height > Largest)
            {
                where = default;
                return image;
            }
            place = Put(image);
            places.Add(image, place);
        }
        where = place.Where;
        return place.Page.Image;
    }

    public void Dispose() => Clear();

    private void Clear()
    {
        foreach (var page in pages) page.Dispose();
        pages.Clear();
        places.Clear();
    }

    private Place Put(SKImage image)
    {
        foreach (var page in pages)
        {
            if (page.Put(image) is { } where) return new Place(page, where);
        }
        pages.Add(new Page(SKSurface.Create(card, true, new SKImageInfo(Side, Side, SKColorType.Rgba8888, SKAlphaType.Premul))));
        return new Place(pages[^1], pages[^1].Put(image)!.Value);
    }

    private readonly record struct Place(Page Page, SKRect Where);

    /// <summary>Fills up in rows.</summary>
    private sealed class Page : IDisposable
    {
        private readonly SKSurface surface;
        private SKImage? image;
        private int left;
        private int top;
        private int bottom;

        public Page(SKSurface surface)
        {
            this.surface = surface;
            surface.Canvas.Clear();
        }

        public SKImage Image => image ??= surface.Snapshot();

        public SKRect? Put(SKImage picture)
        {
            if (left + picture.Width > Side)
            {
                left = 0;
                top = bottom;
            }
            if (top + picture.Height > Side) return null;
            // As long as somebody holds the image of the page, drawing on it would copy it first.
            image?.Dispose();
            image = null;
            surface.Canvas.DrawImage(picture, left, top, SKSamplingOptions.Default);
            var where = SKRect.Create(left, top, picture.Width, picture.Height);
            left += picture.Width + Gap;
            bottom = Math.Max(bottom, top + picture.Height + Gap);
            return where;
        }

        public void Dispose()
        {
            image?.Dispose();
            surface.Dispose();
        }
    }
}
