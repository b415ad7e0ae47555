using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>A quote about a game. Check <see cref="HasAuthor"/> first, because a missing quote has a dot as its text.</summary>
internal sealed class LaunchpadQuote : Group
{
    private static readonly string?[] Nothing = [null, "", ".", "。"];
    private static readonly SKColor Brown = new(0x8f, 0x5a, 0x45);

    public LaunchpadQuote(LaunchpadAppItem app) : base("Quote") => this.Holding(
            new FixedSizeImage("apps/paper#quote-tail").At(Anchor.TopLeft),
            new Image("apps/paper#quote").Fill(),
            new Image("apps/paper#quote-marks") { Tint = app.LearnMoreButtonColor }.At(Anchor.Left, 26, 8),
            new Label(fontSize: 28) { Align = TextAlign.Left, SmallestSize = 18 }.Localized(app.TextKey("quote_text")).Fill(92, 12, 20, 38),
            new Label(fontSize: 23) { Align = TextAlign.Left, SmallestSize = 16, UsesTextFont = true, Colour = Brown }
                .Localized(app.TextKey("quote_author")).Fill(92, 50, 20, 8));

    /// <summary>Returns whether there is a quote with an author.</summary>
    public static bool HasAuthor(LaunchpadAppItem app, Texts texts) =>
        !Nothing.Contains(texts.Find(app.TextKey("quote_text"))) && !Nothing.Contains(texts.Find(app.TextKey("quote_author")));
}
