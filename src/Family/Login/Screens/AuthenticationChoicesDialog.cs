namespace Pawnhollow.Family;

/// <summary>Asks a parent whether there shall be an account. Only its answers lead on.</summary>
public sealed class AuthenticationChoicesDialog : Dialog<AuthenticationChoice>
{
    public AuthenticationChoicesDialog() : base("login-text", [], AuthenticationChoice.Skip)
    {
        Title = "login-title";
        Guests = ["queen", "pawn"];
    }

    protected override float PaperWide => 700;

    protected override IEnumerable<Element> Middle =>
    [
        new Row(22, "Accounts") { MakeAnswer("login", AuthenticationChoice.Login), MakeAnswer("new-account", AuthenticationChoice.Signup, "answer-gold") },
    ];

    protected override void Created()
    {
        base.Created();
        AddAnswer("not-now", () => Give(AuthenticationChoice.Skip));
    }

    private Button MakeAnswer(string text, AuthenticationChoice choice, string look = "answer-word") =>
        MakeAnswer(text, () => Give(choice), look);
}
