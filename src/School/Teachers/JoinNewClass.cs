using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Sheet on which a profile joins another class. It opens from the <see cref="StatusMenu"/>.</summary>
public sealed class JoinNewClass : Sheet
{
    private readonly JoinClassMenu menu;

    public JoinNewClass(IProfile child) : base("Join a class")
    {
        menu = new JoinClassMenu(child);
        Page.Holding(menu, CreateCloseButton().At(Anchor.TopRight, 28, 27));
    }

    protected override async Task AnimateIn()
    {
        await base.AnimateIn();
        await menu.Play();
        Close();
    }

    /// <summary>A tap between the code and the primary button must not close the sheet.</summary>
    protected override void OnTapOutside()
    {
    }
}
