namespace Pawnhollow.Shelf;

/// <summary>Opens a web page or a new email in the system's default program when the button on its object is clicked.</summary>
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
