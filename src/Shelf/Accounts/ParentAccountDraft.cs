namespace Pawnhollow.Shelf;

/// <summary>Edits a parent's account data and can undo the last change.</summary>
public sealed class ParentAccountDraft
{
    private readonly ParentAccount account;
    private string? oldEmail;
    private bool oldNewsletter;

    public ParentAccountDraft(ParentAccount account)
    {
        this.account = account;
        Apply();
    }

    /// <summary>Throws if the value is not a valid address.</summary>
    public string? Email
    {
        get => account.Email;
        set
        {
            if (value is null || !AccountManager.IsEmail(value)) throw new ArgumentException("Email is not properly formatted", nameof(value));
            (oldEmail, account.Email) = (account.Email, value);
        }
    }

    public bool Newsletter
    {
        get => account.Newsletter;
        set => (oldNewsletter, account.Newsletter) = (account.Newsletter, value);
    }

    /// <summary>Accepts the current values, so that <see cref="Restore"/> returns to them.</summary>
    public void Apply() => (oldEmail, oldNewsletter) = (account.Email, account.Newsletter);

    public void Restore() => (account.Email, account.Newsletter) = (oldEmail, oldNewsletter);
}
