namespace Pawnhollow.Family;

/// <summary>Asks a parent to sign in, create an account or do neither. Closes only with an answer.</summary>
public sealed class AuthenticationChoicesDialog : Dialog<AuthenticationChoice>
{
    private readonly bool hasLoginEnded;

    /// <param name="hasLoginEnded">
    /// Whether there are profiles here whose account needs a new login. Then signing in is the highlighted answer.
    /// </param>
    public AuthenticationChoicesDialog(bool hasLoginEnded)
        : base(hasLoginEnded ? "Account.LoginEnded.Message" : "Login.Message", [], AuthenticationChoice.Skip)
    {
        this.hasLoginEnded = hasLoginEnded;
        Title = hasLoginEnded ? "Account.LoginEnded.Title" : "Login.Title";
        Characters = ["queen", "pawn"];
    }

    protected override float FrameWidth => 700;

    protected override IEnumerable<Element> ExtraElements =>
    [
        new Row(22, "Accounts") { MakeAnswer("login", AuthenticationChoice.Login, hasLoginEnded), MakeAnswer("Account.Create", AuthenticationChoice.Signup, !hasLoginEnded) },
    ];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("Common.NotNow", () => CloseWith(AuthenticationChoice.Skip));
    }

    private Button MakeAnswer(string text, AuthenticationChoice choice, bool isBest) => MakeAnswer(text, () => CloseWith(choice), isBest ? "answer-gold" : "answer-word");
}
