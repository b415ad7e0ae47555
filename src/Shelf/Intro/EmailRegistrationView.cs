namespace Pawnhollow.Shelf;

/// <summary>Form for a parent's email address and consent to the newsletter.</summary>
public sealed class EmailRegistrationView : View
{
    public required TextField InputField { get; init; }

    public required Toggle NewsletterToggle { get; init; }

    public required Button ValidateButton { get; init; }

    public required Button SkipButton { get; init; }

    public required ErrorDisplayer ErrorDisplayer { get; init; }

    public string Email => InputField.Value;

    public bool Newsletter => NewsletterToggle.Value;

    public string? ErrorMessage { get => ErrorDisplayer.ErrorMessage; set => ErrorDisplayer.ErrorMessage = value; }

    /// <summary>Raised with the entered address.</summary>
    public event Action<string>? ValidateClicked;

    public event Action<bool>? NewsletterChanged;

    public event Action? Skipped;

    protected override void OnCreated()
    {
        base.OnCreated();
        ValidateButton.Clicked += () => ValidateClicked.Raise(Email);
        NewsletterToggle.Changed += value => NewsletterChanged.Raise(value);
        SkipButton.Clicked += () => Skipped.Raise();
    }
}
