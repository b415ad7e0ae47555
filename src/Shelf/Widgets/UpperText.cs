using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Keeps the text of the label on its object in upper case, also after a change of language.</summary>
public sealed class UpperText : Component
{
    [Self] private readonly Label text = null!;

    private string? raised;

    protected override void OnStarted() => Raise();

    protected override void LateUpdate() => Raise();

    private void Raise()
    {
        if (ReferenceEquals(text.Text, raised)) return;
        text.Text = text.Text.ToUpper(CultureInfo.CurrentCulture);
        raised = text.Text;
    }
}
