using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>Creates a text on a slip of paper that is as wide as the text.</summary>
internal static class PaperLabel
{
    /// <param name="text">Key of the text.</param>
    /// <param name="name">Object name, for code and tests.</param>
    /// <param name="detail">Key of a smaller second line, or null.</param>
    public static Row Make(string text, string name = "Sign", string? detail = null)
    {
        var lines = new Column(0).Holding(new Label(fontSize: 40).Localized(text));
        if (detail is not null) lines.Add(new Label(fontSize: 27).Localized(detail));
        return new Row(0, name) { new Image("paper", "Ground") { IsFree = true }.Fill(), lines }.Padded(38, 10);
    }
}
