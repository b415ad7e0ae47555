using HarfBuzzSharp;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Writes letters that are read from the right, as a typeface joins them: each looks as it must beside its neighbours.</summary>
internal sealed class TextShaper
{
    private readonly HarfBuzzSharp.Font font;
    private readonly float unitsPerEm;

    public TextShaper(SKTypeface face)
    {
        unitsPerEm = face.UnitsPerEm;
        using var file = face.OpenStream(out var index);
        using var data = SKData.Create(file);
        // A copy of its own: what lies among the objects of the game is moved from time to time.
        using var blob = new Blob(data.Data, (int)data.Size, MemoryMode.Duplicate);
        using var shapes = new HarfBuzzSharp.Face(blob, index);
        font = new HarfBuzzSharp.Font(shapes);
    }

    /// <summary>Gives the shapes from left to right, where each stands, and how wide all of them are.</summary>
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
