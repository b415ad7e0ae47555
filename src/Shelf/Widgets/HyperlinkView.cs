namespace Pawnhollow.Shelf;

/// <summary>Lets the button on its object open a page or begin a letter in the program that the system has for it.</summary>
public sealed class HyperlinkView(string target) : Component
{
    [Self(Optional = true)] private readonly Button? button = null;

    public string Target { get; set; } = target;

    public void Access() => _ = Game.Browser.Open(Target);

    protected override void OnCreated()
    {
        if (button is not null) button.Clicked += Access;
    }
}
