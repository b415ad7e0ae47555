namespace Pawnhollow.Shelf;

/// <summary>Lets a child of the first games come in, or be called something else if it is here already.</summary>
/// <param name="viewTemplate">Makes the form.</param>
public sealed class ProfileCreateFlowStateController(Func<ProfileMenu> viewTemplate)
    : FlowStateController<ProfileMenu>(viewTemplate), ILocalizerCallbackReceiver
{
    private const double PauseBeforeView = 0.1;

    [Inject] private readonly LegacyProfileManager profileManager = null!;

    private bool validated;
    private uint? specificProfileIndex;

    /// <summary>Where the flow goes in the ordinary case.</summary>
    public string TriggerFirst { get; init; } = "FirstProfileCreated";

    /// <summary>Where it goes after <see cref="InitForSpecificProfile"/>.</summary>
    public string TriggerReturnProfileManagement { get; init; } = "Return";

    public string EmptyProfileName { get; set; } = "Profile name is empty";

    /// <summary>To be called when somebody has chosen where in the list the new child shall stand.</summary>
    public void InitForSpecificProfile(uint index) => specificProfileIndex = index;

    public override async Task Run(ITriggerHandler handler)
    {
        validated = false;
        var profile = profileManager.ProfileCount > 0 ? profileManager.CurrentProfile : null;
        await Frame();
        View.ResetButtonEnabled = profile is not null;
        if (profile is not null) View.ProfileName = profile.Name;
        View.AssistMode = profile?.AssistMode ?? false;
        View.Validated += OnValidateClick;
        View.InputChanged += OnValidateInput;
        View.ResetRequested += Reset;
        try
        {
            await Seconds(PauseBeforeView);
            View.AnimateVisible(true);
            await Seconds(Intro);
            await Until(() => validated);
        }
        finally
        {
            View.Validated -= OnValidateClick;
            View.InputChanged -= OnValidateInput;
            View.ResetRequested -= Reset;
        }
        Save(profile);
        handler.TriggerRequested = specificProfileIndex is null ? TriggerFirst : TriggerReturnProfileManagement;
        View.AnimateVisible(false);
        await Seconds(Outro);

        void Reset() => profile?.CleanAllSaveSlot();
    }

    public void OnBeforeLocalize(Glocale locale, Localizer localizer)
    {
    }

    public void OnAfterLocalize(Glocale locale, Localizer localizer)
    {
        if (!string.IsNullOrEmpty(View.ErrorMessage)) View.ErrorMessage = EmptyProfileName;
    }

    private void OnValidateClick()
    {
        validated = View.ProfileName.Length > 0;
        View.ErrorMessage = validated ? null : EmptyProfileName;
    }

    private void OnValidateInput()
    {
        if (View.ProfileName.Length > 0) View.ErrorMessage = null;
    }

    private void Save(LegacyProfile? profile)
    {
        var index = specificProfileIndex ?? 0;
        if (profile is not null)
        {
            profile.Rename(View.ProfileName);
        }
        else if (index == profileManager.ProfileCount)
        {
            profileManager.CreateProfile(View.ProfileName, 1);
            profileManager.ChangeProfile(index);
            profile = profileManager.CurrentProfile;
        }
        else
        {
            Game.Log.Error($"Specific profile index {index} is an invalid value");
        }
        profile?.AssistMode = View.AssistMode;
    }
}
