namespace Pawnhollow.Shelf;

/// <summary>Marks a label that exists only for the screen reader. A <see cref="SpokenTextJoiner"/> joins it with others.</summary>
public sealed class SpokenText : ScreenReaderComponent
{
    [Self] private readonly Label label = null!;

    public string Text => label.Text;
}
