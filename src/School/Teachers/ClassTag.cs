namespace Pawnhollow.School;

/// <summary>The name of a class on a small label, beside a child who is in it.</summary>
internal static class ClassTag
{
    /// <summary>So many signs there is room for, in all the classes of a child.</summary>
    private const int Room = 24;

    /// <param name="name">What the class is called.</param>
    /// <param name="count">How many of them lie side by side.</param>
    public static Row Make(string name, int count) => new Row(0, "class " + name)
    {
        new Image("label") { IsFree = true, Tint = new SkiaSharp.SKColor(0xf4, 0xe2, 0xc8) }.Fill(),
        new Label(NameRule.Shorten(name, Room / count), 22),
    }.Padded(12, 3);
}
