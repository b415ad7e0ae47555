/*
 * Arranges captioned images in rows on a sheet of fixed width and writes it as a PNG file. Add
 * only measures and assigns a row; the drawing happens in Save, so the images must stay undisposed
 * until then. Both rely on TileWidth, which keeps the row breaks in step with the drawn positions.
 */
using SkiaSharp;

namespace Pawnhollow.Gallery;

/// <summary>A contact sheet: pictures with their names, row by row.</summary>
internal sealed class Sheet(string title, SKTypeface typeface)
{
    private const int Width = 1600;
    private const int Gap = 20;
    private const int CaptionHeight = 26;
    private static readonly SKColor Paper = SKColor.Parse("#e3b27e");
    private static readonly SKColor Ink = SKColor.Parse("#5a3046");

    private readonly List<List<(SKImage Image, string Caption)>> rows = [];

    public string Title { get; } = title;

    /// <summary>Adds a picture to the last row, or to a new row if there is no room.</summary>
    public void Add(SKImage image, string caption = "", bool newRow = false)
    {
        // RowWidth has the left gap and each tile brings its right gap, so two tiles of 760 make
        // 20 + 780 + 780 = 1580 and just fit. A tile wider than the sheet still gets a row,
        // because a new row accepts its first tile unmeasured.
        if (newRow || rows.Count == 0 || RowWidth(rows[^1]) + TileWidth(image, caption) > Width - Gap) rows.Add([]);
        rows[^1].Add((image, caption));
    }

    public void Save(string path)
    {
        using var font = new SKFont(typeface, 15);
        using var heading = new SKFont(typeface, 30);
        using var ink = new SKPaint { Color = Ink, IsAntialias = true };
        // The heading takes 70 pixels. Without rows the sum is 0 and the sheet is only the
        // heading.
        var height = 70 + rows.Sum(RowHeight);
        using var surface = SKSurface.Create(new SKImageInfo(Width, height));
        var canvas = surface.Canvas;
        canvas.Clear(Paper);
        canvas.DrawText(Title, Gap, 44, SKTextAlign.Left, heading, ink);
        var top = 70;
        foreach (var row in rows)
        {
            var left = Gap;
            // Images stand on a common bottom line. With a tallest image of 100, the first row is
            // 146 high and bottom is 170, so that image starts at 70.
            var bottom = top + RowHeight(row) - CaptionHeight - Gap;
            foreach (var (image, caption) in row)
            {
                canvas.DrawImage(image, left, bottom - image.Height, SKSamplingOptions.Default);
                canvas.DrawText(caption, left, bottom + 18, SKTextAlign.Left, font, ink);
                left += TileWidth(image, caption);
            }

            top += RowHeight(row);
        }

        using var picture = surface.Snapshot();
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        data.SaveTo(file);
    }

    /// <summary>
    /// Max throws on an empty row, which cannot occur because Add puts a tile into each row it
    /// creates.
    /// </summary>
    private static int RowHeight(List<(SKImage Image, string Caption)> row) => row.Max(tile => tile.Image.Height) + CaptionHeight + Gap;

    private int RowWidth(List<(SKImage Image, string Caption)> row) => Gap + row.Sum(tile => TileWidth(tile.Image, tile.Caption));

    private int TileWidth(SKImage image, string caption)
    {
        using var font = new SKFont(typeface, 15);
        // The font size must equal the caption font in Save, or long captions would run into the
        // next tile.
        return (int)Math.Max(image.Width, font.MeasureText(caption)) + Gap;
    }
}
