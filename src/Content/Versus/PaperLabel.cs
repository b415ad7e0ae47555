using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>Creates a text on a slip of paper that is as wide as the text.</summary>
internal static class PaperLabel
{
    public static Row Make(string text, string name = "Sign") => new Row(0, name)
    {
        new Image("paper", "Ground") { IsFree = true }.Fill(),
        new Label(fontSize: 40).Localized(text),
    }.Padded(38, 10);
}
