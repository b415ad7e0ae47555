using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Lets a child write the code of one more class, in the middle of the game, which then goes on.</summary>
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

    /// <summary>A child who touches the lawn between the places and the flower does not want to leave.</summary>
    protected override void TouchBeside()
    {
    }
}
