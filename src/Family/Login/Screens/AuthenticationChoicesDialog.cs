namespace Pawnhollow.Family;

/// <summary>Asks a parent whether there shall be an account. Only its answers lead on.</summary>
public sealed class AuthenticationChoicesDialog : Dialog<AuthenticationChoice>
{
    private readonly bool isKnown;

    /// <param name="isKnown">Whether the children who are here have an account already, whose login has ended.</param>
    public AuthenticationChoicesDialog(bool isKnown) : base(isKnown ? "account-ended-text" : "login-text", [], AuthenticationChoice.Skip)
    {
        this.isKnown = isKnown;
        Title = isKnown ? "account-ended-title" : "login-title";
        Characters = ["queen", "pawn"];
    }

    protected override float PaperWide => 700;

    protected override IEnumerable<Element> Middle =>
    [
        new Row(22, "Accounts") { MakeAnswer("login", AuthenticationChoice.Login, isKnown), MakeAnswer("new-account", AuthenticationChoice.Signup, !isKnown) },
    ];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("not-now", () => CloseWith(AuthenticationChoice.Skip));
    }

    private Button MakeAnswer(string text, AuthenticationChoice choice, bool isBest) => MakeAnswer(text, () => CloseWith(choice), isBest ? "answer-gold" : "answer-word");
}
