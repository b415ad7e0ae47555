using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A page of the testers' drawer. What it is about can be missing in the scene in which the child is, such as the bag at the title: then it
/// says so. Its words are English, like the log.
/// </summary>
public abstract class DebuggerMenu : Group
{
    private const int Words = 24;

    /// <summary>Its page wants to be shown anew.</summary>
    internal Action? Refreshed { get; set; }

    /// <summary>It has done what the tester came for.</summary>
    internal Action? Left { get; set; }

    /// <summary>Closes the drawer.</summary>
    protected void Leave() => Left.Raise();

    protected void Refresh() => Refreshed.Raise();

    protected static Label Say(string text, float fontSize = Words) =>
        new(text, fontSize) { FontName = "HollowRound-Medium", Align = TextAlign.Left, SmallestSize = 12 };

    /// <summary>A line with words and something at its end.</summary>
    protected static Row Line(string text, params IEnumerable<Element> end) =>
        new Row(16, text) { Say(text).Sized(300, 40) }.Holding(end).Aligned(Anchor.Left);

    protected static Button Act(string text, Action clicked, string? name = null) =>
        new Button("answer-word", text: text, clicked: clicked, name: name) { FontSize = Words }.High(60);

    protected static Element Missing(string what) =>
        Say($"{what} only on boards. Go to one first.").Sized(700, 80).At(Anchor.Middle);

    /// <summary>Lets more stand on the page than fits.</summary>
    protected static ScrollArea Scrolled(Element content) => new(content) { IsOnPaper = true };

    protected static Vector2 Square(float size) => new(size, size);
}
