namespace Pawnhollow.Shelf;

/// <summary>Lets clip events set the text of a label. Does nothing without a label.</summary>
public sealed class LaunchpadAnimationEvents(Label? uiText = null) : Component
{
    public void SetText(string text)
    {
        if (uiText is not null) uiText.Text = text;
    }
}
