namespace Pawnhollow.Shelf;

/// <summary>Creates a profile of the legacy games, or renames the current one.</summary>
/// <param name="viewTemplate">Creates the form.</param>
public sealed class ProfileCreateFlowStateController(Func<ProfileMenu> viewTemplate)
    : FlowStateController<ProfileMenu>(viewTemplate), ILocalizerCallbackReceiver
{
    private const double PauseBeforeView = 0.1;

    [Inject] private readonly LegacyProfileManager profileManager = null!;

    private bool validated;
    private uint? specificProfileIndex;

    /// <summary>The trigger to request by default.</summary>
    public string TriggerFirst { get; init; } = "FirstProfileCreated";

    /// <summary>The trigger to request after <see cref="InitForSpecificProfile"/>.</summary>
    public string TriggerReturnProfileManagement { get; init; } = "Return";

    public string EmptyProfileName { get; set; } = "Profile name is empty";

    /// <summary>Sets the list index of the profile to create. Has no effect on an active profile, which is renamed instead.</summary>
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
