using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Shows the label on its object in capitals, whatever the language writes into it.</summary>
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
