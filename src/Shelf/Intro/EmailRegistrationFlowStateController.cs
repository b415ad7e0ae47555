namespace Pawnhollow.Shelf;

/// <summary>Saves the address that a parent enters. Continues the flow when it is valid or the form is skipped.</summary>
/// <param name="viewTemplate">Creates the form.</param>
/// <param name="trigger">The trigger to request afterwards.</param>
public sealed class EmailRegistrationFlowStateController(Func<EmailRegistrationView> viewTemplate, string trigger)
    : FlowStateController<EmailRegistrationView>(viewTemplate), ILocalizerCallbackReceiver
{
    [Inject] private readonly AccountManager accountManager = null!;

    private bool validated;
    private bool skipped;
    private bool isWrong;

    /// <summary>Error message for an invalid address.</summary>
    public string InvalidEmail { get; set; } = "The email address is not valid";

    public override async Task Run(ITriggerHandler handler)
    {
        // The view must be created before it can be animated.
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

    /// <summary>Saves address and newsletter consent together. With an invalid address neither is saved.</summary>
    private bool Save()
    {
        isWrong = !AccountManager.IsEmail(View.Email);
        View.ErrorMessage = isWrong ? InvalidEmail : null;
        // The address is stored immediately and sent when possible.
        if (!isWrong) _ = Run(() => accountManager.Save(View.Email, View.Newsletter));
        return !isWrong;
    }
}
