namespace Pawnhollow.Shelf;

/// <summary>Lets the moments of a clip write on a label. Without one they write nowhere.</summary>
public sealed class LaunchpadAnimationEvents(Label? uiText = null) : Component
{
    public void SetText(string text)
    {
        if (uiText is not null) uiText.Text = text;
    }
}
