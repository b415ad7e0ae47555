namespace Pawnhollow.School;

/// <summary>A sheet that is hidden while another one is open above it.</summary>
public abstract class Menu(string name) : Sheet(name)
{
    private bool isCovered;

    [Inject] private readonly Screens screens = null!;

    protected Screens Screens => screens;

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var isCoveredNow = IsOpen && !IsClosing && screens.Open.Count > 0 && screens.Open[^1] != this;
        if (isCoveredNow == isCovered) return;
        isCovered = isCoveredNow;
        _ = Page.FadeTo(isCovered ? 0 : 1);
    }
}
