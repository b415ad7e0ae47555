/*
 * Fills the catalogue with one LaunchpadAppItem for each game, stored under its id, from where the
 * list of all games and the hub scene read them.
 */
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>The publisher's games, in the order of the carousels.</summary>
public static class FamilyApps
{
    public static void AddTo(Catalogue content)
    {
        Add(new("pawnhollow", TivoroAppType.Chess)
        {
            LearnMoreButtonColor = new SKColor(0x3c, 0x7a, 0x6d),
            AgeSpan = "5–9",
            Characters = [new("pieces/rook", 212, 398, 0.4f), new("pieces/queen", 398, 400, 0.42f), new("pieces/king", 304, 428, 0.62f),
                new("pieces/pawn", 462, 424, 0.42f)],
            AnimatedParts = [new("flag", 320, 139, () => new Fluttering())],
            Film = "apps/film",
            ScreenshotIds = ["shot-pawnhollow-2.png", "shot-pawnhollow-3.png"],
        });
        Add(new("letterbrook", TivoroAppType.Letterbrook)
        {
            LearnMoreButtonColor = new SKColor(0x3a, 0x78, 0x99),
            AgeSpan = "4–8",
            Characters = [new("apps/duckling", 474, 434, 0.72f)],
        });
        Add(new("tallyburrow", TivoroAppType.Tallyburrow)
        {
            LearnMoreButtonColor = new SKColor(0xad, 0x59, 0x2b),
            AgeSpan = "4–7",
            Characters = [new("apps/acorn", 226, 438, 0.72f)],
        });
        Add(new("cogmeadow", TivoroAppType.Cogmeadow)
        {
            LearnMoreButtonColor = new SKColor(0x57, 0x79, 0x3d),
            AgeSpan = "6–9",
            Characters = [new("apps/robot", 226, 438, 0.72f)],
            AnimatedParts = [new("sails", 320, 168, () => new Turning(14))],
        });
        // This fifth entry makes the number of games odd, which leaves the free cell that AllGames
        // fills with characters when it has two columns.
        Add(new("brushcove", TivoroAppType.Brushcove)
        {
            LearnMoreButtonColor = new SKColor(0xcb, 0x39, 0x5e),
            AgeSpan = "4–9",
            Characters = [new("apps/fox", 354, 444, 0.72f)],
        });

        void Add(LaunchpadAppItem app) => content.Add(app.Id, app);
    }
}
