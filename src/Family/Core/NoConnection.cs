namespace Pawnhollow.Family;

/// <summary>Dialog that tells a parent that there is no internet. Returns whether to try again.</summary>
public sealed class NoConnection : Dialog<bool>
{
    private readonly bool mayQuit;

    public NoConnection(bool mayQuit = false) : base("verify_internet_connection", [], false)
    {
        this.mayQuit = mayQuit;
        Title = "not_connected_to_internet";
        HasCloseButton = true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (mayQuit) AddAnswer("quit_app", Game.Quit);
        AddAnswer("retry", () => CloseWith(true), "answer-gold");
        Page.Add(new Image("interface/family#sleeping-cloud") { Touchable = false }.Sized(260, 159).At(Anchor.Middle, 0, 212));
    }
}
