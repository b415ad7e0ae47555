namespace Pawnhollow.Shelf;

/// <summary>Changes what a parent has entered, and can take the last change back.</summary>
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

    /// <summary>Takes nothing that can't be an address.</summary>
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

    /// <summary>What is entered now is no change any more.</summary>
    public void Apply() => (oldEmail, oldNewsletter) = (account.Email, account.Newsletter);

    public void Restore() => (account.Email, account.Newsletter) = (oldEmail, oldNewsletter);
}
