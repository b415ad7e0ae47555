namespace Pawnhollow.School;

/// <summary>The name of a class on a small label, beside a child who is in it.</summary>
internal static class ClassTag
{
    /// <summary>So many signs tell one class from another.</summary>
    private const int Shown = 10;

    public static Row Make(string name) => new Row(0, "class " + name)
    {
        new Image("label") { IsFree = true, Tint = new SkiaSharp.SKColor(0xf4, 0xe2, 0xc8) }.Fill(),
        new Label(NameRule.Shorten(name, Shown), 22),
    }.Padded(14, 6);
}
