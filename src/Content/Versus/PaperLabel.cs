using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>Makes a word on a slip of paper, as large as it needs.</summary>
internal static class PaperLabel
{
    public static Row Make(string text, string name = "Sign") => new Row(0, name)
    {
        new Image("paper", "Ground") { IsFree = true }.Fill(),
        new Label(fontSize: 40).Localized(text),
    }.Padded(38, 10);
}
