using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Keeps the text of the label on its object in upper case, also after a change of language.</summary>
public sealed class UpperText : Component
{
    [Self] private readonly Label text = null!;

    private string? upperText;

    protected override void OnStarted() => ApplyUpperCase();

    protected override void LateUpdate() => ApplyUpperCase();

    private void ApplyUpperCase()
    {
        if (ReferenceEquals(text.Text, upperText)) return;
        text.Text = text.Text.ToUpper(CultureInfo.CurrentCulture);
        upperText = text.Text;
    }
}
