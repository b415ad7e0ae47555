using SkiaSharp;

namespace Pawnhollow.Shell;

/// <summary>The games of the family, in the order in which one comes past them.</summary>
public static class FamilyApps
{
    public static void AddTo(Catalogue content)
    {
        Add("pawnhollow", TivoroAppType.Chess, new SKColor(0x3f, 0x81, 0x73), "5–9");
        Add("letterbrook", TivoroAppType.Letterbrook, new SKColor(0x4a, 0x8d, 0xb3), "4–8");
        Add("tallyburrow", TivoroAppType.Tallyburrow, new SKColor(0xcf, 0x70, 0x3c), "4–7");
        Add("cogmeadow", TivoroAppType.Cogmeadow, new SKColor(0x74, 0xa2, 0x52), "6–9");
        Add("brushcove", TivoroAppType.Brushcove, new SKColor(0xd9, 0x6f, 0x8a), "4–9");

        void Add(string id, TivoroAppType type, SKColor colour, string ages) =>
            content.Add(id, new LaunchpadAppItem(id, type) { LearnMoreButtonColor = colour, AgeSpan = ages });
    }
}
