namespace Pawnhollow.Shell;

/// <summary>Leads from the title to what is for grown-ups.</summary>
public sealed class ParentsDoor(Lazy<FamilyNavigator> navigator)
{
    public void Open() => _ = navigator.Value.GoToParents();
}
