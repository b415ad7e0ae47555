using HarfBuzzSharp;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Shapes right-to-left text with HarfBuzz: selects and positions the joined forms of the letters.</summary>
internal sealed class TextShaper
{
    private readonly HarfBuzzSharp.Font font;
    private readonly float unitsPerEm;

    public TextShaper(SKTypeface typeface)
    {
        unitsPerEm = typeface.UnitsPerEm;
        using var file = typeface.OpenStream(out var index);
        using var data = SKData.Create(file);
        // Copy the font data, because HarfBuzz still uses it after `data` is disposed.
        using var blob = new Blob(data.Data, (int)data.Size, MemoryMode.Duplicate);
        using var shapes = new HarfBuzzSharp.Face(blob, index);
        font = new HarfBuzzSharp.Font(shapes);
    }

    /// <summary>Returns the glyphs from left to right, their positions, and the total width.</summary>
    public (ushort[] Glyphs, SKPoint[] Places, float Width) Write(string text, float size)
    {
        using var buffer = new HarfBuzzSharp.Buffer();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        font.Shape(buffer);
        var (infos, positions, scale) = (buffer.GlyphInfos, buffer.GlyphPositions, size / unitsPerEm);
        var (glyphs, places, x) = (new ushort[infos.Length], new SKPoint[infos.Length], 0f);
        for (var i = 0; i < infos.Length; i++)
        {
            glyphs[i] = (ushort)infos[i].Codepoint;
            places[i] = new SKPoint(x + positions[i].XOffset * scale, -positions[i].YOffset * scale);
            x += positions[i].XAdvance * scale;
        }
        return (glyphs, places, x);
    }
}
