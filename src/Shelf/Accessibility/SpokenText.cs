namespace Pawnhollow.Shelf;

/// <summary>Marks a label that a <see cref="SpokenTextJoiner"/> joins with others for the screen reader.</summary>
public sealed class SpokenText : ScreenReaderComponent
{
    [Self] private readonly Label label = null!;

    public string Text => label.Text;
}
