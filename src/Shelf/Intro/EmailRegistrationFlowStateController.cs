namespace Pawnhollow.Shelf;

/// <summary>Keeps the address that a parent enters, and goes on when it can be one, or when nobody wants to give any.</summary>
/// <param name="viewTemplate">Makes the form.</param>
/// <param name="trigger">Where the flow goes then.</param>
public sealed class EmailRegistrationFlowStateController(Func<EmailRegistrationView> viewTemplate, string trigger)
    : FlowStateController<EmailRegistrationView>(viewTemplate), ILocalizerCallbackReceiver
{
    [Inject] private readonly AccountManager accountManager = null!;

    private bool validated;
    private bool skipped;
    private bool isWrong;

    /// <summary>What is said of an address that can't be one.</summary>
    public string InvalidEmail { get; set; } = "The email address is not valid";

    public override async Task Run(ITriggerHandler handler)
    {
        // The view has to be there before it can come.
        await Frame();
        View.AnimateVisible(true);
        await Seconds(Intro);
        validated = skipped = false;
        do
        {
            await Until(() => validated);
            validated = false;
        }
        while (!skipped && !Save());
        handler.TriggerRequested = trigger;
        View.AnimateVisible(false);
        await Seconds(Outro);
    }

    public void OnBeforeLocalize(Glocale locale, Localizer localizer)
    {
    }

    public void OnAfterLocalize(Glocale locale, Localizer localizer)
    {
        if (isWrong) View.ErrorMessage = InvalidEmail;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        View.ValidateClicked += _ => validated = true;
        View.Skipped += () => validated = skipped = true;
    }

    /// <summary>A parent who mistypes the address has not agreed to the newsletter either.</summary>
    private bool Save()
    {
        isWrong = !AccountManager.IsEmail(View.Email);
        View.ErrorMessage = isWrong ? InvalidEmail : null;
        // It is kept at once, and sent when it can be.
        if (!isWrong) _ = Run(() => accountManager.Save(View.Email, View.Newsletter));
        return !isWrong;
    }
}
