namespace Pawnhollow.Family;

/// <summary>Asks a parent to sign in, create an account or do neither. Closes only with an answer.</summary>
public sealed class AuthenticationChoicesDialog : Dialog<AuthenticationChoice>
{
    private readonly LoginReason reason;

    public AuthenticationChoicesDialog(LoginReason reason) : base(reason switch
    {
        LoginReason.LoginEnded => "Account.LoginEnded.Message",
        LoginReason.LoggedOut => "Login.LoggedOut.Message",
        _ => "Login.Message",
    }, [], AuthenticationChoice.Skip)
    {
        this.reason = reason;
        Title = reason switch
        {
            LoginReason.LoginEnded => "Account.LoginEnded.Title",
            LoginReason.LoggedOut => "Login.LoggedOut.Title",
            _ => "Login.Title",
        };
        Characters = ["queen", "pawn"];
    }

    /// <summary>Whether the family may not have an account yet. Then creating one is the highlighted answer.</summary>
    private bool IsNew => reason == LoginReason.NoAccount;

    protected override float FrameWidth => 700;

    protected override IEnumerable<Element> ExtraElements =>
    [
        new Row(22, "Accounts") { MakeAnswer("login", AuthenticationChoice.Login, !IsNew), MakeAnswer("Account.Create", AuthenticationChoice.Signup, IsNew) },
    ];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("Common.NotNow", () => CloseWith(AuthenticationChoice.Skip));
    }

    private Button MakeAnswer(string text, AuthenticationChoice choice, bool isBest) =>
        MakeAnswer(text, () => CloseWith(choice), isBest ? "answer-gold" : "answer-word");
}
