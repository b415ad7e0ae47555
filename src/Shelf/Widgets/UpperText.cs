using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Shows the label on its object in capitals, whatever the language writes into it.</summary>
public sealed class UpperText : Component
{
    [Self] private readonly Label text = null!;

    private string? raised;

    protected override void Started() => Raise();

    protected override void LateStep() => Raise();

    private void Raise()
    {
        if (ReferenceEquals(text.Text, raised)) return;
        text.Text = text.Text.ToUpper(CultureInfo.CurrentCulture);
        raised = text.Text;
    }
}
