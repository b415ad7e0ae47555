namespace Pawnhollow;

/// <summary>
/// Base class for the pages of the debug menu. A page shows a message if the scene lacks what it needs, such as an inventory. Its texts are
/// English, like the log.
/// </summary>
public abstract class DebuggerMenu : Group
{
    private const int TextSize = 24;

    /// <summary>Rebuilds the menu with its tabs. Set by <see cref="DebugModeMenu"/>.</summary>
    internal Action? Refreshed { get; set; }

    /// <summary>Closes the menu. Set by <see cref="DebugModeMenu"/>.</summary>
    internal Action? Closed { get; set; }

    protected void CloseMenu() => Closed.Raise();

    protected void Refresh() => Refreshed.Raise();

    protected static Label MakeLabel(string text, float fontSize = TextSize) =>
        new(text, fontSize) { UsesTextFont = true, Align = TextAlign.Left, SmallestSize = 12 };

    /// <summary>Creates a row with a text and, at its end, other elements.</summary>
    protected static Row MakeRow(string text, params IEnumerable<Element> end) =>
        new Row(16, text) { MakeLabel(text).Sized(300, 40) }.Holding(end).Aligned(Anchor.Left);

    protected static Button MakeButton(string text, Action clicked, string? name = null) =>
        new Button("answer-word", text: text, clicked: clicked, name: name) { FontSize = TextSize }.High(60);

    /// <summary>Makes a page scroll if it is higher than the menu.</summary>
    protected static ScrollArea MakeScrollable(Element content) => new(content) { IsOnPaper = true };
}
